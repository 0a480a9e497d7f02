#shader "Shader Graphs/glTF-pbrSpecularGlossiness"
#include "lit.glsl"
