#shader "Shader Graphs/glTF-pbrMetallicRoughness-Clearcoat"
#property float clearcoatFactor = 0
#property float clearcoatRoughnessFactor = 0.1
#define COATED
#include "lit.glsl"
