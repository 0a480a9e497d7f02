// A plain prop for the lite look: matt, with one glint of the sun.
#shader "Velmora/PropLit"
#property float _EnvScale = 1
#include "include/matt.glsl"
#pass DepthOnly _ZWrite=1 _ColorMask=0

#ifdef FRAGMENT
vec3 lit(vec3 colour, vec3 normal)
{
    vec3 toEye = normalize(uCameraPosition - vPosition);
    float facesSun = saturate(dot(normal, uToSun)), toHalf = saturate(dot(normal, normalize(toEye + uToSun)));
    float glint = 0.04 * facesSun * highlight(_Roughness, 0.03, toHalf, facesSun, max(dot(normal, toEye), 0.15));
    return shadeMatt(vPosition, normal, colour, vec3(0.03), vec2(1, _EnvScale)) + uSkyColour * glint;
}
#endif
