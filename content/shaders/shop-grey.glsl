#shader "Velmora/ShopGrey"
#include "include/canvas.glsl"

// What the shop doesn't sell yet: its picture without colour, faded towards the paper.
#ifdef VERTEX
void main() { placePicture(); }
#else
void main()
{
    vec4 colour = picture();
    float light = dot(colour.rgb, vec3(0.2126, 0.7152, 0.0722));
    oColour = vec4(mix(light, 0.8 * colour.a, 0.3) * vec3(1, 0.975, 0.925), colour.a) * visible();
}
#endif
