// Texture x colour x vertex colour, unlit and blended, seen from both sides. Vertex colours are sRGB here, like the colour.
#shader "Sprites/Default"
#queue 3000
#property colour _Color = 1 1 1 1
#property texture _MainTex
#property float _SrcBlend = 5
#property float _DstBlend = 10
#property float _ZWrite = 0
#property float _Cull = 0
#include "include/colour.glsl"

uniform float _MainTex_Premultiplied;
varying vec2 vUv;
varying vec4 vTint;

#ifdef VERTEX
void main()
{
    vUv = aUv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
    vTint = vec4(toLinear(aColour.rgb), aColour.a) * _Color;
    gl_Position = uViewProjection * (uModel * vec4(aPosition, 1));
}
#else
void main()
{
    oColour = straight(texture(_MainTex, vUv), _MainTex_Premultiplied) * vTint;
}
#endif
