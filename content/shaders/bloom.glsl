#shader "Hidden/Bloom"
#pass Bright
#pass Shrink
#pass Blur
#property texture _Src
#property vector _Step
#property float _Exposure = 1
#include "include/viewport.glsl"

#ifdef FRAGMENT
vec3 at(vec2 offset)
{
    vec3 light = texture(_Src, vUv + offset).rgb;
#ifdef PASS_Bright
    light *= _Exposure;
    float brightness = dot(light, vec3(0.25, 0.65, 0.1));
    light = min(light * max(brightness - 1.05, 0.0) / max(brightness, 1e-4), 3.0);
#endif
    return light;
}

void main()
{
#ifdef PASS_Blur
    vec3 near = at(_Step.xy * 1.3) + at(_Step.xy * -1.3), far = at(_Step.xy * 3.1) + at(_Step.xy * -3.1);
    oColour = vec4(at(vec2(0)) * 0.31 + near * 0.32 + far * 0.025, 1);
#else
    vec2 quarter = 0.25 / uViewportRect.zw;
    oColour = vec4((at(quarter) + at(-quarter) + at(quarter * vec2(1, -1)) + at(quarter * vec2(-1, 1))) / 4.0, 1);
#endif
}
#endif
