// Vertex colours multiply the base colour, and are taken for the baked ambient shadow as well.
#shader "Shader Graphs/glTF-pbrMetallicRoughness"
#include "include/gltf.glsl"
#property float metallicFactor = 0
#property float roughnessFactor = 0.5
#property texture metallicRoughnessTexture    // g: roughness, b: metal
#property hdr emissiveFactor = 0 0 0 1
#property texture emissiveTexture
#optional metallicRoughnessTexture emissiveTexture

#ifdef FRAGMENT
#include "include/light.glsl"

vec4 colourOf(vec4 base)
{
    // What hides little is taken for glass: it keeps its glints, which the blend would fade, and loses its milky veil in the sun.
    float glass = 1.0 - smoothstep(0.25, 0.6, base.a), glints = mix(1.0, 3.0, glass);
    Surface surface = plainSurface(vPosition, vNormal, base.rgb * vColour.rgb * mix(1.0, 0.15, glass) / glints);
    surface.moved = movedBy(vNormal, vEvenNormal);
    surface.openness = max(vColour.r, max(vColour.g, vColour.b));
    vec4 finish = vec4(1);
#ifndef NO_metallicRoughnessTexture
    finish = texture(metallicRoughnessTexture, vUv.zw * metallicRoughnessTexture_ST.xy + metallicRoughnessTexture_ST.zw);
#endif
    surface.roughness = roughnessFactor * finish.g;
    surface.metal = metallicFactor * finish.b;
#ifdef COATED
    surface.coat = clearcoatFactor;
    surface.coatRoughness = clearcoatRoughnessFactor;
#endif
    vec3 glow = emissiveFactor.rgb;
#ifndef NO_emissiveTexture
    glow *= texture(emissiveTexture, vUv.zw * emissiveTexture_ST.xy + emissiveTexture_ST.zw).rgb;
#endif
    return vec4(shade(surface) * glints + glow, base.a);
}
#endif
