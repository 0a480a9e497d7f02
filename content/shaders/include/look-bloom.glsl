// The two chains that make a glow of what is brighter than white.
#if defined(PASS_BloomHighPass) || defined(PASS_BloomPrefilter)
void main()
{
    // The threshold _Param0 is in the units of the daylight keys, in which this is white.
    const float White = 2.4, Brightest = 3.0;
    vec3 light = max(at(vec2(0)).rgb, 0.0);
    float brightness = dot(light, vec3(0.25, 0.65, 0.1)), over = brightness - _Param0 / White;
    light *= max(over, 0.0) / max(brightness, 1e-4) * smoothstep(0.0, _Param1, over);
    oColour = vec4(min(light, Brightest), 1);
}
#endif

#ifdef PASS_BloomGauss
uniform float _Coeffs[11];

void main()
{
    vec4 sum = vec4(at(vec2(0)).rgb, 1) * _Coeffs[0];
    for (int i = 1; i < int(_Param0); i++)
        sum += vec4(at(_Dir.xy * float(i)).rgb + at(_Dir.xy * -float(i)).rgb, 2) * _Coeffs[i];
    oColour = vec4(sum.rgb / sum.a, 1);
}
#endif

#ifdef PASS_BloomComposite
// The radius _Param1 moves weight from the narrow levels to the wide ones.
vec3 level(sampler2D blurred, float narrowWeight, float wideWeight)
{
    return textureLod(blurred, vUv, 0.0).rgb * mix(narrowWeight, wideWeight, _Param1);
}

void main()
{
    vec3 glow = level(_Tex1, 0.5, 0.1) + level(_Tex2, 0.4, 0.2) + level(_Tex3, 0.2, 0.3) + level(_Tex4, 0.1, 0.3) + level(_Tex5, 0.0, 0.3);
    oColour = vec4(glow * _Param0, 1);
}
#endif

#ifdef PASS_BloomAdd
void main()
{
    oColour = vec4(at(vec2(0)).rgb, 0);
}
#endif

#ifdef PASS_BloomDown
void main()
{
    oColour = meanOfCorners(1.0);
}
#endif

#ifdef PASS_BloomUp
void main()
{
    oColour = vec4(meanOfCorners(0.6).rgb * 0.6 + textureLod(_Tex1, vUv, 0.0).rgb * _Param0 * 0.6, 1);
}
#endif
