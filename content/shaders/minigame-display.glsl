// The canvas's picture over its backing, as the mini-game view fades in and out. Both are given as sRGB numbers.
#shader "Hidden/Velmora/MiniGameDisplay"
#property float _SrcBlend = 1
#property float _DstBlend = 10
#property texture _MainTex = clear
#property vector _Backing       // its alpha fades the whole
#property vector _Picture = 1 1 // x: alpha, y: scale about the middle
#include "include/viewport.glsl"
#include "include/colour.glsl"

#ifdef FRAGMENT
void main()
{
    vec2 uv = (vUv - 0.5) / _Picture.y + 0.5;
    float shown = uv == clamp(uv, 0.0, 1.0) ? _Picture.x : 0.0;
    vec3 colour = mix(_Backing.rgb, texture(_MainTex, uv).rgb, shown);
    oColour = vec4(toLinear(colour), 1) * _Backing.a;
}
#endif
