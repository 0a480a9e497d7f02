// In a plain mean, one sample far brighter than white fills its pixel and a sunlit edge turns to stairs: bright ones count less here.
#shader "Hidden/MergeSamples"
#include "include/viewport.glsl"

#ifdef FRAGMENT
uniform sampler2DMS _Samples;
uniform int _Count;

void main()
{
    vec4 sum = vec4(0);
    float weights = 0.0;
    for (int i = 0; i < _Count; i++)
    {
        vec4 light = max(texelFetch(_Samples, ivec2(gl_FragCoord.xy), i), 0.0);
        float weight = 1.0 / (0.7 + max(light.r, max(light.g, light.b)));
        sum += light * weight;
        weights += weight;
    }
    oColour = sum / weights;
}
#endif
