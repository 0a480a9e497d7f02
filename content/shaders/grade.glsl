// The last step of a camera: from light to the finished picture.
#shader "Hidden/Grade"
#property texture _Src
#property texture _TightBloom = black
#property texture _WideBloom = black
#optional _TightBloom
#property float _Exposure = 1
#property float _Bloom
#property float _Contrast
#property float _Saturation = 1
#property float _Vignette
#property float _SunShafts
#property vector _HazeColour    // sRGB, times its strength
#property vector _HazeEllipse   // its middle, and 1 / its radii, in the viewport's shares
#include "include/viewport.glsl"

#ifdef FRAGMENT
#include "include/colour.glsl"
#include "include/tone.glsl"

vec3 screened(vec3 picture, vec3 light)
{
    return 1.0 - (1.0 - picture) * (1.0 - light);
}

vec3 graded(vec3 picture)
{
    picture += _Contrast * 2.0 * (picture - 0.5) * picture * (1.0 - picture);
    float grey = dot(picture, vec3(1.0 / 3.0)), dark = 1.0 - grey;
    picture = mix(vec3(grey), picture, _Saturation);
    // Warm lights, and shadows that are never black.
    return clamp((picture + vec3(0.018, 0.010, 0.012) * dark * dark * dark) * vec3(1.012, 1.0, 0.985), 0.0, 1.0);
}

float sunShafts()
{
    vec2 place = vec2(vUv.x * uViewportRect.z / uViewportRect.w, 1.0 - vUv.y);
    vec3 fromShafts = (dot(place, vec2(0.8, -0.6)) - vec3(-0.03, 0.13, -0.178)) / vec3(0.073, 0.04, 0.045);
    float left = saturate(1.0 - dot(place, vec2(0.6, 0.8)) / 0.735);
    return dot(exp(-fromShafts * fromShafts), vec3(1.0, 0.8, 0.6)) * left * mix(left, 1.0, 0.75);
}

void main()
{
    vec4 scene = texture(_Src, vUv);
    vec3 bloom = vec3(0);
#ifndef NO_TightBloom
    bloom = texture(_TightBloom, vUv).rgb * 0.10 + texture(_WideBloom, vUv).rgb * 0.16;
#endif
    vec3 picture = graded(toSrgb(tone(max(straight(scene, 1.0).rgb, 0.0) * _Exposure + bloom * _Bloom)));

    vec2 fromHaze = (vUv - _HazeEllipse.xy) * _HazeEllipse.zw;
    picture = screened(picture, _HazeColour.rgb * exp(-1.25 * dot(fromHaze, fromHaze)));
    picture = screened(picture, vec3(1.0, 0.86, 0.62) * _SunShafts * sunShafts());

    float outwards = saturate(length((vUv - vec2(0.47, 0.54)) / vec2(0.78, 0.80)) - 0.45);
    picture *= mix(vec3(1), vec3(0.18, 0.08, 0.02), saturate(_Vignette * 2.4 * outwards * sqrt(outwards)));

    // Less than one step of noise keeps the wide, soft slopes from banding.
    float cover = saturate(scene.a);
    oColour = vec4(toLinear(picture + (pixelNoise() - 0.5) / 255.0) * cover, cover);
}
#endif
