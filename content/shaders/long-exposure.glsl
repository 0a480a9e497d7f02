// The light of several frames that each look a little past the last; engine/graphics/scene/LongExposure.cs tells why.
#shader "Hidden/LongExposure"
#pass Gather _SrcBlend=1 _DstBlend=1
#pass Fade _SrcBlend=0 _DstBlend=5
#pass Single
#pass Develop
#property texture _Src
#property texture _Then
#property texture _Now
#property vector _Shift    // xy: where the frame looked, in its own pixels; z: how many of them a pixel of the picture is wide
#property float _Keep
#property float _Share     // of the gathered light; the rest is what one frame had shown
#include "include/viewport.glsl"
#include "include/colour.glsl"

#ifdef FRAGMENT
uniform vec4 _Src_Size;

// As where samples are merged, what is far brighter than white counts less, or a sunlit edge would turn to stairs.
vec4 weighted(vec3 light, float weight)
{
    light = max(light, 0.0);
    return vec4(light, 1) * weight / (0.7 + max(light.r, max(light.g, light.b)));
}

#if defined(PASS_Gather)
vec4 seen(vec2 texel, vec2 place)
{
    vec2 away = (texel + 0.5 - place) / _Shift.z;
    return weighted(texelFetch(_Src, ivec2(clamp(texel, vec2(0), _Src_Size.xy - 1.0)), 0).rgb, exp2(-5.0 * dot(away, away)));
}

void main()
{
    vec2 place = vUv * _Src_Size.xy + _Shift.xy, first = floor(place - 0.5);
    oColour = seen(first, place) + seen(first + vec2(1, 0), place) + seen(first + vec2(0, 1), place) + seen(first + 1.0, place);
}
#elif defined(PASS_Fade)
void main()
{
    oColour = vec4(0, 0, 0, _Keep);
}
#elif defined(PASS_Single)
#define _TexSize _Src_Size

vec4 at(vec2 texels)
{
    return textureLod(_Src, vUv + (texels + _Shift.xy) * _Src_Size.zw, 0.0);
}

#include "include/smooth-edges.glsl"

void main()
{
    oColour = vec4(max(smoothed(at(vec2(0))).rgb, 0.0), 1);
}
#else
void main()
{
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    vec4 sum = texelFetch(_Src, pixel, 0);
    vec3 now = texelFetch(_Now, pixel, 0).rgb, since = now - texelFetch(_Then, pixel, 0).rgb;
    oColour = vec4(mix(now, max(sum.rgb / max(sum.a, 1e-5) + since, 0.0), _Share), 1);
}
#endif
#endif
