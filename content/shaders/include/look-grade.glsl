// From the bench's light to its finished picture.
#keywords _SMOOTH_EDGES _SHARPEN
#property texture _BloomTex = black
#property texture _BloomTight = black
#property texture _StkMask = black
#optional _BloomTex _StkMask

#ifdef PASS_Grade
#include "include/tone.glsl"

uniform float _BloomK, _BloomTightK, _StkOn, _Sharp, _Grain, _Exposure, _Aspect, _Amount, _Warm, _Low, _Time2;
uniform vec4 _Key;              // sRGB; w: whether it shows where nothing was drawn
uniform vec2 _Tone;             // contrast and saturation
uniform vec4 _LookGradeTint;    // w: saturation; all 0 for none
uniform float _LookVig;
uniform vec4 _LookHaze;         // the lit air under the lamp: sRGB, times its strength
uniform vec4 _LookHazeAt;       // its place in the world, and its radius
uniform float _LookShafts;

#include "include/smooth-edges.glsl"

vec4 sceneLight()
{
    vec4 here = at(vec2(0));
#ifdef _SMOOTH_EDGES
    here = smoothed(here);
#endif
#ifdef _SHARPEN
    here.rgb += clamp((here - meanOfCorners(0.5)).rgb * _Sharp * 4.0, -0.25 * abs(here.rgb), 0.25 * abs(here.rgb));
#endif
    return here;
}

vec3 screened(vec3 picture, vec3 light)
{
    return 1.0 - (1.0 - picture) * (1.0 - light);
}

float sunShafts()
{
    vec2 place = vec2(vUv.x * _Aspect, 1.0 - vUv.y);
    vec3 fromShafts = (dot(place, vec2(0.8, -0.6)) - vec3(-0.03, 0.13, -0.178)) / vec3(0.073, 0.04, 0.045);
    float left = saturate(1.0 - dot(place, vec2(0.6, 0.8)) / 0.735);
    return dot(exp(-fromShafts * fromShafts), vec3(1.0, 0.8, 0.6)) * left * mix(left, 1.0, 0.75);
}

float lampHaze()
{
    vec4 clip = uViewProjection * vec4(_LookHazeAt.xyz, 1);
    vec2 radii = vec2(uProjection[0][0], uProjection[1][1]) * max(_LookHazeAt.w, 1e-3);
    vec2 away = ((vUv * 2.0 - 1.0) * clip.w - clip.xy) / radii;
    return exp(-1.25 * dot(away, away));
}

// What the room adds to the picture: haze, shafts of sun, and corners that darken towards brown.
vec3 withAir(vec3 picture, float printed)
{
    const float Vignette = 0.17;
    picture = screened(picture, (_LookHaze.rgb * lampHaze() + vec3(1.0, 0.86, 0.62) * _LookShafts * sunShafts()) * (1.0 - printed));
    float outwards = saturate(length((vUv - vec2(0.47, 0.54)) / vec2(0.78, 0.80)) - 0.45);
    return picture * mix(vec3(1), vec3(0.18, 0.08, 0.02), saturate((Vignette + _LookVig) * _Amount * 2.4 * outwards * sqrt(outwards)));
}

void main()
{
    // The exposure at which light shows as it is, and the presets' saturation that the picture's own already holds.
    const float UsualExposure = 1.1, UsualSaturation = 1.1;
    vec4 scene = sceneLight();
    float cover = saturate(scene.a), printed = 0.0;
    // The key colour has no alpha, and is taken out again where it shows through.
    vec3 light = (scene.rgb - toLinear(_Key.rgb) * (1.0 - cover)) / max(cover, 1e-4);
#ifndef NO_BloomTex
    light += textureLod(_BloomTex, vUv, 0.0).rgb * _BloomK + textureLod(_BloomTight, vUv, 0.0).rgb * _BloomTightK * 0.5;
#endif
#ifndef NO_StkMask
    printed = textureLod(_StkMask, vUv, 0.0).r * _StkOn;
#endif

    float amount = _Amount * (1.0 - printed);
    vec4 tint = _LookGradeTint.w > 0.0 ? _LookGradeTint / vec4(1, 1, 1, UsualSaturation) : vec4(1);
    tint *= mix(vec4(1), vec4(1.14, 0.98, 0.76, 1), _Warm) * mix(vec4(1), vec4(0.62, 0.66, 0.8, 0.7), _Low);
    tint = mix(vec4(1), tint * vec4(1, 1, 1, _Tone.y), amount);
    light *= tint.rgb * _Exposure / UsualExposure;
    // The shoulder would dull a print's brightest channel, and with it the hue.
    vec3 toned = mix(tone(light), clamp(light, 0.0, 1.0), printed);
    vec3 picture = withAir(developed(toned, _Tone.x * amount, tint.w), printed);

    vec2 seed = fract((gl_FragCoord.xy + floor(_Time2 * 24.0) * vec2(17, 59)) * vec2(0.1031, 0.0973));
    seed += dot(seed, seed.yx + 33.33);
    picture += dither() + (fract(seed.x * seed.y) - 0.5) * _Grain * (1.0 - printed) * (2.5 / 255.0);
    oColour = vec4(toLinear(picture) * cover + toLinear(_Key.rgb) * (1.0 - cover), max(cover, _Key.w));
}
#endif
