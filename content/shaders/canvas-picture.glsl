#shader "Canvas/Picture"
#keywords CLIPPED SHAPED
#pass Forward _SrcBlend 1 _DstBlend 10 _Cull 0 _ZTest 8 _ZWrite 0
#include "include/canvas.glsl"

#ifdef VERTEX
void main() { placePicture(); }
#else
void main() { oColour = picture() * visible(); }
#endif
