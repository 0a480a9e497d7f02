// The canvas's picture over the bench, which lies dim and out of focus behind it, as the mini-game view fades in and out. The picture holds
// sRGB numbers.
#shader "Hidden/Velmora/MiniGameDisplay"
#property float _SrcBlend = 1
#property float _DstBlend = 10
#property texture _MainTex = clear
#property texture _Behind = black
#property texture _Old = clear
#property vector _Picture = 1 1 1 0 // x: alpha, y: scale about the middle, z: alpha of the whole, w: how much of the old picture is left
#include "include/viewport.glsl"
#include "include/colour.glsl"

#ifdef FRAGMENT
void main()
{
    vec2 uv = (vUv - 0.5) / _Picture.y + 0.5;
    vec4 drawn = uv == clamp(uv, 0.0, 1.0) ? mix(texture(_MainTex, uv), texture(_Old, uv), _Picture.w) * _Picture.x : vec4(0);
    vec2 away = (vUv - 0.5) * vec2(1.0, 0.9);
    vec3 behind = texture(_Behind, vUv).rgb * vec3(1.1, 0.95, 0.8) * mix(0.55, 0.12, smoothstep(0.1, 0.75, length(away)));
    vec3 colour = toLinear(toSrgb(behind) * (1.0 - drawn.a) + drawn.rgb);
    oColour = vec4(colour, 1) * (_Picture.x * _Picture.z);
}
#endif
