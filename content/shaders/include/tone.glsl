#include "include/colour.glsl"

// Straight up to 0.6, then a long shoulder that reaches white at 5.5.
vec3 shoulder(vec3 light)
{
    vec3 over = max(light - 0.6, 0.0) / 0.4;
    return min(light, 0.6) + 0.4 * min(over * (1.0 + over / 150.0) / (1.0 + over), 1.0);
}

// From any light to 0..1. Part of it keeps the hue, so that bright orange leans to yellow and never to pink.
vec3 tone(vec3 light)
{
    light = max(light, 0.0);
    float brightest = max(light.r, max(light.g, max(light.b, 1e-5)));
    return mix(shoulder(light), light / brightest * shoulder(vec3(brightest)), 0.35);
}

// From toned light to a picture's sRGB numbers.
vec3 developed(vec3 toned, float contrast, float saturation)
{
    vec3 picture = toSrgb(toned);
    picture += contrast * 2.0 * (picture - 0.5) * picture * (1.0 - picture);
    float grey = dot(picture, vec3(1.0 / 3.0)), dark = 1.0 - grey;
    picture = mix(vec3(grey), picture, saturation);
    // Warm lights, and shadows that are never black.
    return clamp((picture + vec3(0.018, 0.010, 0.012) * dark * dark * dark) * vec3(1.012, 1.0, 0.985), 0.0, 1.0);
}

// Less than one step of noise keeps wide, soft slopes from banding.
float dither()
{
    return (pixelNoise() - 0.5) / 255.0;
}
