// All passes of the look, in the order of the enum LookPass.
#shader "Hidden/Velmora/LookPost"
#pass Grade
#pass OutlineMask _Cull=0 _ZTest=8 _ZWrite=0 _SrcBlend=1 _DstBlend=1 _BlendOp=3
#pass OutlineDown
#pass OutlineEdge
#pass Blur
#pass OutlineOverlay _SrcBlend=1 _DstBlend=10
#pass BloomHighPass
#pass BloomGauss
#pass BloomComposite
#pass BloomAdd _SrcBlend=1 _DstBlend=1
#pass PlanarCaster _ZTest=8 _ZWrite=0 _SrcBlend=1 _DstBlend=1 _BlendOp=4
#pass BloomPrefilter
#pass BloomDown
#pass BloomUp
#property texture _Src
#property texture _Tex1 = black
#property texture _Tex2 = black
#property texture _Tex3 = black
#property texture _Tex4 = black
#property texture _Tex5 = black
#property vector _TexSize    // width, height and their inverses
#property vector _Dir
#property float _Param0
#property float _Param1
#property hdr _Color0
#property hdr _Color1
#property float _CasterG
#property float _CasterLies // 1: on the desk, below all that is held up
#property float _CasterTop  // no part of it counts as higher
#include "include/colour.glsl"

#if defined(PASS_OutlineMask)
#include "include/look-outline-mask.glsl"
#elif defined(PASS_PlanarCaster)
#include "include/look-caster.glsl"
#else
#include "include/viewport.glsl"
#ifdef FRAGMENT
// The source, so many of its texels away.
vec4 at(vec2 texels)
{
    return textureLod(_Src, vUv + texels * _TexSize.zw, 0.0);
}

vec4 meanOfCorners(float texels)
{
    return (at(vec2(texels)) + at(vec2(-texels)) + at(vec2(texels, -texels)) + at(vec2(-texels, texels))) / 4.0;
}

#include "include/look-grade.glsl"
#include "include/look-outline.glsl"
#include "include/look-bloom.glsl"
#endif
#endif
