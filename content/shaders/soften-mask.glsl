// Makes of the flat shadow mask what include/flat-shadow.glsl reads: a quarter as fine, and blurred by three widths at once.
#shader "Hidden/Velmora/SoftenMask"
#pass Shrink
#pass Blur
#property texture _Src
#property vector _Dir
#include "include/viewport.glsl"

#ifdef FRAGMENT
vec3 at(vec2 texels)
{
    return textureLod(_Src, vUv + texels / uViewportRect.zw, 0.0).xyz;
}

void main()
{
#ifdef PASS_Shrink
    vec2 mask = (at(vec2(0.25)) + at(vec2(-0.25)) + at(vec2(0.25, -0.25)) + at(vec2(-0.25, 0.25))).xy / 4.0;
    oColour = vec4(mask.x - mask.y, mask.y, mask.x, 1);
#else
    // Each reading beside the middle lies between two texels.
    const float Away[4] = float[](1.4, 3.4, 5.4, 7.4);
    const vec3 Weights[4] = vec3[](vec3(0.14, 0.3, 0.19), vec3(0, 0.09, 0.14), vec3(0, 0.01, 0.08), vec3(0, 0, 0.04));
    vec3 sum = at(vec2(0)) * vec3(0.72, 0.2, 0.1);
    for (int i = 0; i < 4; i++)
        sum += (at(_Dir.xy * Away[i]) + at(_Dir.xy * -Away[i])) * Weights[i];
    oColour = vec4(sum, 1);
#endif
}
#endif
