// Makes of the flat shadow mask what include/flat-shadow.glsl reads: a quarter as fine, each channel blurred by its own width.
#shader "Hidden/Velmora/SoftenMask"
#pass Shrink
#pass Blur
#property texture _Src
#property vector _Dir
#include "include/viewport.glsl"

#ifdef FRAGMENT
#include "include/flat-shadow.glsl"

vec4 at(vec2 texels)
{
    vec2 place = vUv + texels / uViewportRect.zw;
#ifdef PASS_Shrink
    // Each texel counts by itself: an edge's mean would pass for something low, and draw a line round a soft shadow.
    const vec4 Each = vec4(0.25);
    vec4 found = textureGather(_Src, place);
    float covered = dot(min(found / Covered, 1.0), Each), device = dot(textureGather(_Src, place, 1), Each);
    return vec4(covered - device, device, covered, dot(found, Each));
#else
    return textureLod(_Src, place, 0.0);
#endif
}

#ifdef PASS_Blur
// A shadow is crisp where its caster touches the desk, and the softer the higher what throws it.
vec4 spread(vec4 found, vec4 low, float high)
{
    const float Softest = 4.0;
    float height = (found.w / max(found.z, 0.01) - Covered) / (1.0 - Covered) * CasterHeights + LowestCaster;
    return found * vec4(mix(low.xy, vec2(high), clamp(height / Softest, 0.0, 1.0)), low.zw);
}
#endif

void main()
{
#ifdef PASS_Shrink
    oColour = (at(vec2(0.25)) + at(vec2(-0.25)) + at(vec2(0.25, -0.25)) + at(vec2(-0.25, 0.25))) / 4.0;
#else
    // Each reading beside the middle lies between two texels.
    const float Away[7] = float[](0.0, 1.4, 3.4, 5.4, 7.4, 9.4, 11.4);
    const vec4 Weights[7] = vec4[](
        vec4(0.72, 0.2, 0.1, 0.28), vec4(0.14, 0.3, 0.19, 0.27), vec4(0, 0.09, 0.14, 0.08), vec4(0, 0.01, 0.08, 0.01), vec4(0, 0, 0.04, 0),
        vec4(0), vec4(0));
    const float FromHigh[7] = float[](0.081, 0.154, 0.126, 0.088, 0.053, 0.027, 0.0115);
    oColour = vec4(0);
    for (int i = 0; i < 7; i++)
    {
        oColour += spread(at(_Dir.xy * Away[i]), Weights[i], FromHigh[i]);
        if (i > 0)
            oColour += spread(at(_Dir.xy * -Away[i]), Weights[i], FromHigh[i]);
    }
#endif
}
#endif
