// Desk and mat for the tiers with flat shadows: the same light, and nothing mirrored. They hide nothing and are drawn last, so
// they take no part in the depth pre-pass.
#shader "Velmora/DeskLit"
#property float _ShadeK = 1
#property float _SunK = 1
#property float _KeepsCool
#define IS_DESK    // never held, never shaded from above by what lies on it
#include "include/matt.glsl"

#ifdef FRAGMENT
uniform float _LookDeskFill;

vec3 lit(vec3 colour, vec3 normal)
{
    // The fill and the usual mat's shade that the daylight is balanced for.
    const float Balanced = 1.35 * 1.2;
    float fill = _LookDeskFill > 0.0 ? _LookDeskFill * _ShadeK / Balanced : 1.0;
    return shadeMatt(vPosition, normal, colour, coolSheen(_LookDeskSheen, colour, _KeepsCool), vec2(_SunK, fill));
}
#endif
