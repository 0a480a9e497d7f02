// The last step of a plain camera: from light to the finished picture.
#shader "Hidden/Grade"
#property texture _Src
#property vector _Grade    // exposure, contrast, saturation
#include "include/viewport.glsl"

#ifdef FRAGMENT
#include "include/tone.glsl"

void main()
{
    vec4 scene = texture(_Src, vUv);
    vec3 picture = developed(tone(straight(scene, 1.0).rgb * _Grade.x), _Grade.y, _Grade.z);
    float cover = saturate(scene.a);
    oColour = vec4(toLinear(picture + dither()) * cover, cover);
}
#endif
