// The finished picture, pixel for pixel, as opaque sRGB numbers.
#shader "Hidden/ToWindow"
#property texture _Src
#include "include/viewport.glsl"
#include "include/colour.glsl"

#ifdef FRAGMENT
void main()
{
    oColour = vec4(toSrgb(texelFetch(_Src, ivec2(gl_FragCoord.xy), 0).rgb), 1);
}
#endif
