#shader "Shader Graphs/glTF-pbrMetallicRoughness"
#include "include/gltf.glsl"
#property float metallicFactor = 0
#property float roughnessFactor = 0.5
#property texture metallicRoughnessTexture
#property hdr emissiveFactor = 0 0 0 1
#property texture emissiveTexture

#ifdef FRAGMENT
vec4 colourOf(vec4 base)
{
    float light = 0.6 + 0.4 * dot(normalize(vNormal), normalize(vec3(0.5, 0.8, -0.3)));
    return vec4(base.rgb * vColour.rgb * light + emissiveFactor.rgb, base.a);
}
#endif
