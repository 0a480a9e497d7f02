#shader "Velmora/ShopGrey"
#include "include/canvas.glsl"

// What the shop doesn't sell yet: its picture with a hint of its colour, which one may look forward to, faded towards the paper.
#ifdef VERTEX
void main() { placePicture(); }
#else
void main()
{
    vec4 colour = picture();
    float light = dot(colour.rgb, vec3(0.2126, 0.7152, 0.0722));
    vec3 pale = mix(vec3(light), colour.rgb, 0.45);
    oColour = vec4(mix(pale, vec3(0.8 * colour.a), 0.3) * vec3(1, 0.975, 0.925), colour.a) * visible();
}
#endif
