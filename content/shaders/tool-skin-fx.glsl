// The particles of the tool skins: in front of the part that they leave, and drawn before the tool.
#shader "Hidden/Velmora/ToolSkinFx"
#queue 3400
#property texture _MainTex
#property float _Gain = 1
#property float _SrcBlend = 5
#property float _DstBlend = 10
#property float _ZWrite = 0
#property float _Cull = 0

varying vec2 vUv;
varying vec4 vTint;

#ifdef VERTEX
void main()
{
    vUv = aUv0.xy;
    vTint = vec4(aColour.rgb * _Gain, aColour.a);
    gl_Position = uViewProjection * (uModel * vec4(aPosition, 1));
    gl_Position.z = -0.79 * gl_Position.w;
}
#else
void main()
{
    oColour = texture(_MainTex, vUv) * vTint;
}
#endif
