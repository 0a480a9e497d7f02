vec3 toLinear(vec3 srgb)
{
    return mix(srgb / 12.92, pow((max(srgb, 0.0) + 0.055) / 1.055, vec3(2.4)), step(0.04045, srgb));
}

vec3 toSrgb(vec3 light)
{
    return mix(light * 12.92, 1.055 * pow(max(light, 0.0), vec3(1.0 / 2.4)) - 0.055, step(0.0031308, light));
}

// A texel with its alpha not multiplied in; the second argument is the texture's NAME_Premultiplied.
vec4 straight(vec4 texel, float premultiplied)
{
    return vec4(texel.rgb / mix(1.0, max(texel.a, 1e-4), premultiplied), texel.a);
}

float saturate(float value)
{
    return clamp(value, 0.0, 1.0);
}

#ifdef FRAGMENT
// 0 to 1, evenly spread over any few neighbouring pixels, and the same in every frame.
float pixelNoise()
{
    return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
}
#endif
