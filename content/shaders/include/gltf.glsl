// What the materials of model files share: base colour, cut-out and blending, the depth passes and the vertex stage.
// The file that includes this one writes vec4 colourOf(vec4 base).
#keywords _ALPHATEST_ON
#pass ForwardLit
#pass ShadowCaster _Cull=0 _ZWrite=1 _ColorMask=0
#pass DepthOnly _ZWrite=1 _ColorMask=0
#property colour baseColorFactor = 1 1 1 1
#property texture baseColorTexture
#optional baseColorTexture
#property vector baseColorTexture_Rotation    // what v adds to u, and u to v, in a turned texture
#property float baseColorTexture_texCoord     // UV set 0 or 1
#property float alphaCutoff = 0.5
#property float _AlphaClip
#property float _Surface                      // 1: blended
#property float _Cull = 2
#property float _SrcBlend = 1
#property float _DstBlend = 0
#property float _ZWrite = 1
#include "include/colour.glsl"

uniform float baseColorTexture_Premultiplied;
varying vec3 vPosition, vMeshPosition;
centroid varying vec3 vNormal;    // at the rim of a thin triangle, the pixel's middle may lie far outside it
varying vec3 vEvenNormal;         // for derivatives, which those of a centroid would spoil there
centroid varying vec4 vColour;
varying vec4 vUv;    // xy: for the base colour, zw: set 0 as it is

#ifdef VERTEX
void main()
{
    vec2 uv = (baseColorTexture_texCoord > 0.5 ? aUv1.xy : aUv0.xy) * baseColorTexture_ST.xy + baseColorTexture_ST.zw;
    vUv = vec4(uv, aUv0.xy);
    vUv.xy += (baseColorTexture_texCoord > 0.5 ? aUv1.yx : aUv0.yx) * baseColorTexture_Rotation.xy;
    vec4 world = uModel * vec4(aPosition, 1);
    vPosition = world.xyz;
    vMeshPosition = aPosition;
    vNormal = vEvenNormal = mat3(uNormalMatrix) * aNormal;
    vColour = aColour;
    gl_Position = uViewProjection * world;
}
#else
vec4 colourOf(vec4 base);

void main()
{
    vec4 base = baseColorFactor * vec4(1, 1, 1, vColour.a);
#ifndef NO_baseColorTexture
    base *= straight(texture(baseColorTexture, vUv.xy), baseColorTexture_Premultiplied);
#endif
#ifdef PASS_ForwardLit
    oColour = colourOf(vec4(base.rgb, _Surface > 0.5 ? base.a : 1.0));
#endif
#ifdef _ALPHATEST_ON
    // Last, because the light asks the neighbouring pixels, and one that is gone answers anything.
    if (base.a < alphaCutoff)
        discard;
#endif
}
#endif
