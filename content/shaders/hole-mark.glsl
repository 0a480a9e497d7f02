// The discs of screw holes: unlit, blended by their vertex colours, which are light. UV 0 is the place on the disc, 1 at its edge, and
// z is 1 on the rim. Shaded as a countersunk bore under the light from the upper left, so that a flat disc reads as a hole.
#shader "Velmora/HoleMark"
#queue 3050
#property colour _Color = 1 1 1 1
#property float _SrcBlend = 5
#property float _DstBlend = 10
#property float _ZWrite = 0
#property float _Cull = 2
#property float _OffsetFactor = -1
#property float _OffsetUnits = -4

varying vec3 vDisc;
varying vec4 vTint;

#ifdef VERTEX
void main()
{
    vDisc = aUv0.xyz;
    vTint = aColour * _Color;
    gl_Position = uViewProjection * (uModel * vec4(aPosition, 1));
}
#else
void main()
{
    vec2 toLight = dFdy(vDisc.xy) * 0.8 - dFdx(vDisc.xy) * 0.6;
    toLight /= max(length(toLight), 1e-6);
    float radius = length(vDisc.xy), far = -dot(vDisc.xy, toLight) / max(radius, 1e-4);

    // The slope on the far side catches the light. Down the bore only a crescent of thread does.
    float slope = mix(0.45, 2.6, smoothstep(-0.7, 1.0, far));
    float wall = smoothstep(0.42, 0.75, length(vDisc.xy - toLight * 0.2));
    float bore = 0.1 + wall * (0.75 + 0.35 * sin(radius * 34.0));
    oColour = vec4(vTint.rgb * mix(bore, slope, vDisc.z), vTint.a);
}
#endif
