// From the scene's depth at half size: x is how open each point is to the room, y to the window's sky, z its distance ahead.
#shader "Hidden/Occlusion"
#pass Measure
#pass Blur
#property texture _Src
#property vector _Step
#property float _Reach
#property float _Strength = 1
#include "include/viewport.glsl"

#ifdef FRAGMENT
#include "include/colour.glsl"
#include "include/shadow.glsl"

uniform vec4 _Src_Size;
uniform mat4 _ClipToWorld;

vec4 fetch(ivec2 pixel)
{
    return texelFetch(_Src, clamp(pixel, ivec2(0), ivec2(_Src_Size.xy) - 1), 0);
}

#ifdef PASS_Measure
const float SkySize = 0.22;

vec3 pointAt(ivec2 pixel)
{
    vec4 world = _ClipToWorld * vec4(vec3((vec2(pixel) + 0.5) * _Src_Size.zw, fetch(pixel).r) * 2.0 - 1.0, 1);
    return world.xyz / world.w;
}

// Of the two neighbours, the nearer is more likely to lie on the same surface.
vec3 stepAlong(ivec2 pixel, ivec2 axis, vec3 here)
{
    vec3 ahead = pointAt(pixel + axis) - here, behind = here - pointAt(pixel - axis);
    bool atStart = any(lessThan(pixel - axis, ivec2(0))), atEnd = any(greaterThanEqual(pixel + axis, ivec2(_Src_Size.xy)));
    return atStart || (!atEnd && dot(ahead, ahead) < dot(behind, behind)) ? ahead : behind;
}

float openness(ivec2 pixel, vec3 here, vec3 normal, float turn)
{
    const int Taps = 14;
    float reachInPixels = _Reach * uProjection[1][1] * _Src_Size.y * 0.5 / (uViewProjection * vec4(here, 1)).w;
    float hidden = 0.0;
    for (int i = 0; i < Taps; i++)
    {
        float share = (float(i) + fract(turn * 3.7)) / float(Taps), angle = float(i) * 2.39996 + turn;
        vec2 offset = vec2(cos(angle), sin(angle)) * (1.5 + reachInPixels * share * sqrt(share));
        ivec2 there = clamp(pixel + ivec2(offset), ivec2(0), ivec2(_Src_Size.xy) - 1);
        vec3 towards = pointAt(there) - here;
        float distance = length(towards) + 1e-4;
        hidden += saturate(dot(normal, towards) / distance - 0.12) * (1.0 - smoothstep(0.6, 2.2, distance / _Reach));
    }
    return exp2(-7.0 * _Strength * hidden / float(Taps));
}

void main()
{
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    vec3 here = pointAt(pixel);
    float ahead = (uView * vec4(here, 1)).z;
    oColour = vec4(1, 1, ahead, 1);
    if (fetch(pixel).r == 1.0)
        return;

    vec3 normal = normalize(cross(stepAlong(pixel, ivec2(0, 1), here), stepAlong(pixel, ivec2(1, 0), here)));
    float turn = 6.2832 * pixelNoise();
    oColour.x = openness(pixel, here, normal, turn);
    oColour.y = sunShadow(here + normal * 0.03, normal, SkySize, turn);
}
#else
void main()
{
    ivec2 pixel = ivec2(gl_FragCoord.xy), axis = ivec2(_Step.xy);
    vec3 here = fetch(pixel).xyz;
    float ahead = fetch(pixel + axis).z - here.z, behind = here.z - fetch(pixel - axis).z;
    float slope = abs(ahead) < abs(behind) ? ahead : behind;
    vec3 sum = vec3(0);
    for (int i = -4; i <= 4; i++)
    {
        vec3 there = fetch(pixel + axis * i).xyz;
        float apart = abs(there.z - here.z - slope * float(i)) / (abs(here.z) * 0.005 + 1e-4);
        sum += vec3(there.xy, 1) * exp2(-0.09 * float(i * i)) * saturate(1.0 - apart);
    }
    oColour = vec4(sum.xy / sum.z, here.z, 1);
}
#endif
#endif
