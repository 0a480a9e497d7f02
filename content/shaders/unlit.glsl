#shader "Shader Graphs/glTF-unlit"
#include "include/gltf.glsl"

#ifdef FRAGMENT
vec4 colourOf(vec4 base)
{
    return vec4(base.rgb * vColour.rgb, base.a);
}
#endif
