// A tinted second copy of a mesh, seen through whatever is in front of it. _Color's alpha is its strength; _Pulse, 0 to 1, breathes.
#shader "Velmora/HintXray"
#queue 3200
#property colour _Color = 1 0.82 0.4 0.45
#property float _Pulse = 1
#property float _SrcBlend = 5
#property float _DstBlend = 10
#property float _ZWrite = 0
#property float _ZTest = 8

varying float vFacing;

#ifdef VERTEX
void main()
{
    vec4 place = uModel * vec4(aPosition, 1);
    vec3 normal = mat3(uModel) * aNormal, toEye = uCameraPosition.xyz - place.xyz;
    vFacing = abs(dot(normal, toEye)) / max(length(normal) * length(toEye), 1e-6);
    gl_Position = uViewProjection * place;
}
#else
void main()
{
    // Thicker towards the outline, so that the form reads without light.
    float thickness = mix(1.0, 0.7, vFacing);
    oColour = vec4(_Color.rgb, _Color.a * thickness * mix(0.55, 1.0, _Pulse));
}
#endif
