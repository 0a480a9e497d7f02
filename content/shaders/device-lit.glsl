// Devices, props, tools, stickers and damage marks. docs/device-look.md says what each stream and value means.
#shader "Velmora/DeviceLit"
#pass ForwardLit
#pass ShadowCaster _Cull=0 _ZWrite=1 _ColorMask=0
#pass DepthOnly _ZWrite=1 _ColorMask=0
#pass DepthNormals _ZWrite=1
#pass StickerMask _ZWrite=0 _SrcBlend=1 _DstBlend=10
#pass Survey
#pass SurveyLit _Cull=0 _ZTest=8 _ZWrite=0 _OffsetFactor=0 _OffsetUnits=0
#keywords _ALPHATEST_ON _FLOOD
#optional _BaseMap _RoughnessMap _BumpHeightMap _AlphaMap _OldEdges _CoatMap

#property colour _BaseColor = 1 1 1 1
#property texture _BaseMap
#property texture _AlphaMap                   // g
#property float _Cutoff
#property float _VertexColors
#property float _OpenInAlpha                  // 1: the vertex colours hold the paint too, and their alpha the baked shadow
#property float _Roughness = 0.5
#property float _Metallic
#property texture _RoughnessMap               // the micro grain
#property texture _MetalnessMap               // textures are scarce: no model has one, so it is not read
#property texture _BumpHeightMap              // a material that has both has the grain in both, so one reading serves
#property float _BumpHeightScale
#property hdr _EmissionColor = 0 0 0 1
#property texture _EmissionMap
#property float _RoundGlow                    // 1: a lamp, whose glow is full in the middle and deepens in colour towards its rim
#property hdr emissiveFactor = 0 0 0 1        // a light on it, for a renderer's overrides
#property float _Clearcoat
#property float _ClearcoatRoughness = 0.1
#property float _SpecularIntensity = 1
#property colour _SpecularColor = 1 1 1 1
#property float _Ior = 1.5
#property colour _SheenColor = 0 0 0 1
#property float _SheenRoughness
#property float _Iridescence
#property float _IridescenceIor = 1.3
#property float _IridescenceThickness = 400
#property float _EnvScale = 1
#property vector _Calm = 1 1 1 0              // rgb: a tint, w: how much of the colour turns grey
#property float _Comic
#property float _Desk
#property float _KeepsCool                    // how well a mat holds its own against warm light, 0 to 1
#property float _Shadowed
#property float _Sticker
#property float _OnTop
#property float _DirtUv                       // 1: set 0 is the dirt's layout, and the pictures lie in set 4
#property float _Wear
#property float _ObjSpaceWear
#property texture _WearWipe = black           // r: 1 where the wear is rubbed off
#property float _Soiled                       // how much rougher it is where that is black
#property float _OldClass
#property float _OldBroken
#property float _OldOnly
#property float _OldGrubby = 1                // 0: years have worn it, but it is clean
#property float _OldWashes                    // 1: all that ails it comes off with a sponge, so it has no rubbed rims and no scratches
#property vector _OldReveal
#property vector _OldRevealK
#property vector _CoatBox
#property vector _CoatInv
#property vector _CoatK
#property float _Surface
#property float _Cull = 2
#property float _SrcBlend = 1
#property float _DstBlend = 0
#property float _ZWrite = 1
#property float _OffsetFactor
#property float _OffsetUnits
#include "include/colour.glsl"

#ifndef PASS_SurveyLit
varying vec4 vUv;    // xy: the pictures, zw: set 0
centroid varying vec4 vColour;
centroid varying vec3 vNormal;    // at the rim of a thin triangle, the pixel's middle may lie far outside it
#if defined(PASS_ForwardLit) || defined(PASS_Survey)
varying vec3 vPosition, vMeshPosition;
varying vec3 vEvenNormal;         // for derivatives, which those of a centroid would spoil there
varying vec4 vWear, vAge;    // xyz: place and normal in the device's own space, w: how worn and how aged
varying float vGroup;    // what takes paint: 1, and 2 where the player has to brush it
#endif
#endif
#include "include/survey.glsl"

#ifdef VERTEX
#ifndef PASS_SurveyLit
#include "include/on-top.glsl"

void main()
{
    vec4 world = uModel * vec4(aPosition, 1);
    vUv = vec4(_DirtUv > 0.5 ? aUv4.xy : aUv0.xy, aUv0.xy);
    vColour = _VertexColors > 0.5 ? aColour : vec4(1);
    vNormal = mat3(uNormalMatrix) * aNormal;
    gl_Position = uViewProjection * world;
#if defined(PASS_ForwardLit) || defined(PASS_Survey)
    vPosition = world.xyz;
    vEvenNormal = vNormal;
    vMeshPosition = aPosition;
    vWear = aUv1;
    vAge = aUv2;
    vGroup = min(aUv3.x, 1.0) + aUv3.y;
    if (_OnTop > 0.5)
        gl_Position = onTop(gl_Position, 1.0);
#endif
}
#endif
#elif defined(PASS_Survey)
void main()
{
    note();
}
#else
uniform float _BaseMap_Premultiplied;

#if defined(PASS_ForwardLit) || defined(PASS_SurveyLit)
#include "include/light.glsl"
#include "include/device-finish.glsl"
#include "include/device-age.glsl"
#include "include/device-paint.glsl"

// A sticker is paper: the print keeps its colours in any light, and has no gloss to hide it. Half the light hardly dims it, or orange would
// pass for brown.
vec3 onPaper(vec3 colour, vec3 light)
{
    const vec3 Weights = vec3(0.3, 0.5, 0.2);
    float card = dot(light, Weights) / max(dot(colour, Weights), 0.02);
    return colour * (1.0 - exp(-3.0 * card));
}

vec4 colourOf(vec4 base)
{
    Skin skin = Skin(plainSurface(vPosition, vNormal, base.rgb), base.rgb, base.a, vec2(0), vec3(0));
    vec3 facing = skin.s.normal;
#ifndef PASS_SurveyLit
    skin.s.moved = movedBy(vNormal, vEvenNormal);
#endif
    skin.s.openness = _OpenInAlpha > 0.5 ? vColour.a : max(vColour.r, max(vColour.g, vColour.b));
    layFinish(skin);

    float untouched = 1.0 - pictureAt(_WearWipe, vUv.zw).r, left = untouched * notRevealed(vPosition) * _Wear;
    skin.s.roughness = clamp(skin.s.roughness + _Soiled * untouched, 0.05, 1.0);
    float level = coatLevel();
#ifndef NO_OldEdges
    layAge(skin, left * wornUnderCoat(level));
#endif
    layCoat(skin, level);
#ifdef _FLOOD
    layPaint(skin, facing);
#endif
    bend(skin.s, skin.slope);

    // What hides little is taken for glass: it keeps its glints, which the blend would fade, and loses its milky veil in the sun.
    float glass = (1.0 - smoothstep(0.25, 0.6, _BaseColor.a)) * _Surface * (1.0 - _Sticker), glints = mix(1.0, 3.0, glass);
    float veil = saturate((skin.alpha - base.a) / max(skin.alpha, 0.01));
    skin.s.colour *= mix(1.0, mix(0.15, 1.0, veil), glass) / glints;
    toneColour(skin.s, facing);

    vec3 glow = _EmissionColor.rgb * pictureAt(_EmissionMap, vUv.xy * _BaseMap_ST.xy + _BaseMap_ST.zw).rgb;
    float facesEye = saturate(-dot(skin.s.normal, vec3(uView[0][2], uView[1][2], uView[2][2])));
    glow *= mix(1.0, mix(0.22, 1.0, facesEye * facesEye), _RoundGlow);
    // A light that falls on the thing, not a coat of colour: it keeps its own shades, and its edges shine.
    glow += emissiveFactor.rgb * (0.25 + 2.2 * skin.s.colour + 0.9 * (1.0 - facesEye) * (1.0 - facesEye));
    vec3 sweep = sweeps(skin.s);
    float alpha = max(skin.alpha, glass * min(sweep.g, 0.6));
    vec3 light = shade(skin.s) * glints;
    light = _Sticker > 0.5 ? onPaper(skin.s.colour, light) : light;
    return vec4(light + glow + skin.glow + sweep, _Surface > 0.5 ? alpha : 1.0);
}
#endif

void main()
{
#ifdef PASS_SurveyLit
    recall();
#endif
    vec4 base = _BaseColor * vec4(1, 1, 1, vColour.a);
#ifndef NO_BaseMap
    base *= straight(pictureAt(_BaseMap, vUv.xy * _BaseMap_ST.xy + _BaseMap_ST.zw), _BaseMap_Premultiplied);
#endif
#ifndef NO_AlphaMap
    base.a *= pictureAt(_AlphaMap, vUv.xy * _AlphaMap_ST.xy + _AlphaMap_ST.zw).g;
#endif
#if defined(PASS_ForwardLit) || defined(PASS_SurveyLit)
    oColour = colourOf(base);
#elif defined(PASS_DepthNormals)
    oColour = vec4(vNormal / max(length(vNormal), 1e-6) * 0.5 + 0.5, 1);
#elif defined(PASS_StickerMask)
    oColour = vec4(base.a * _Sticker);
#endif
#ifdef _ALPHATEST_ON
    // Last, because the light asks the neighbouring pixels, and one that is gone answers anything.
    if (base.a < _Cutoff)
        discard;
#endif
}
#endif
