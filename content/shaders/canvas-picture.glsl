#shader "Canvas/Picture"
#include "include/canvas.glsl"

#ifdef VERTEX
void main() { placePicture(); }
#else
void main() { oColour = picture() * visible(); }
#endif
