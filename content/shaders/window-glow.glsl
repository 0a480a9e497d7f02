// Daylight added to the frame of the shop's window and to the counter under it.
#shader "Velmora/WindowGlow"
#queue 2992
#property colour _Color = 1 1 1 1
#property texture _MainTex
#property float _SrcBlend = 5
#property float _DstBlend = 1
#property float _ZWrite = 0
#property float _Cull = 0

varying vec2 vUv;

#ifdef VERTEX
void main()
{
    vUv = aUv0.xy;
    gl_Position = uViewProjection * (uModel * vec4(aPosition, 1));
}
#else
void main()
{
    oColour = texture(_MainTex, vUv) * _Color;
}
#endif
