// A flat, unlit picture in the shop: a customer, the street, a spark. What lies below a height of the world, or to the
// viewer's right of a place in it, is left out.
#shader "Velmora/CounterCutout"
#queue 3000
#property colour _Color = 1 1 1 1
#property texture _MainTex
#property float _ClipY = -10000
#property float _ClipX = -10000
#property float _Gain = 1
#property float _Behind = 0    // so much further away it is for what stands in its depth, but looks no smaller
#property float _SrcBlend = 5
#property float _DstBlend = 10
#property float _ZWrite = 0
#property float _ZTest = 4
#property float _Cull = 0
#include "include/colour.glsl"

uniform float _MainTex_Premultiplied;
varying vec2 vUv;
varying vec2 vPlace;

#ifdef VERTEX
void main()
{
    vec4 world = uModel * vec4(aPosition, 1);
    vUv = aUv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
    vPlace = world.xy;
    gl_Position = uViewProjection * world;
    vec4 behind = uViewProjection * vec4(world.xyz + _Behind * normalize(world.xyz - uCameraPosition), 1);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
}
#else
void main()
{
    oColour = straight(texture(_MainTex, vUv), _MainTex_Premultiplied) * _Color * vec4(vec3(_Gain), step(_ClipY, vPlace.y) * step(_ClipX, vPlace.x));
}
#endif
