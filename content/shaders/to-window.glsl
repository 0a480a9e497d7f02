// The finished picture, pixel for pixel, as opaque sRGB numbers. A window that is larger for a moment goes on with the picture's edge.
#shader "Hidden/ToWindow"
#property texture _Src
#include "include/viewport.glsl"
#include "include/colour.glsl"

#ifdef FRAGMENT
void main()
{
    oColour = vec4(toSrgb(texelFetch(_Src, min(ivec2(gl_FragCoord.xy), textureSize(_Src, 0) - 1), 0).rgb), 1);
}
#endif
