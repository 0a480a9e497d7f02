#shader "Hidden/Copy"
#property texture _Src
#property vector _How    // x: upside down, y: the source's numbers are sRGB
#include "include/viewport.glsl"
#include "include/colour.glsl"

#ifdef FRAGMENT
void main()
{
    oColour = texture(_Src, vec2(vUv.x, mix(vUv.y, 1.0 - vUv.y, _How.x)));
    if (_How.y > 0.0)
        oColour.rgb = toLinear(oColour.rgb);
}
#endif
