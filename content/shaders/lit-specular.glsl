// Model files of this kind bring only a base colour and a glow, so it is drawn as any other.
#shader "Shader Graphs/glTF-pbrSpecularGlossiness"
#include "lit.glsl"
