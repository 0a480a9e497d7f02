// The dirt on a part: its mesh drawn a second time, over itself. docs/dirt.md says how the layer is made.
// The layer holds colours as their painters wrote them (sRGB, times alpha), and they are mixed with the part as a painter would.
#shader "Velmora/DirtLayer"
#queue 3000
#pass ForwardLit
#pass SurveyLit _Cull=0 _ZTest=8 _ZWrite=0 _OffsetFactor=0 _OffsetUnits=0
#optional _PicMap _LookTex

#property colour _BaseColor = 1 1 1 1    // of the part under the dirt
#property texture _BaseMap = clear       // the layer
#property hdr _Glow = 0 0 0 1            // lets dirt be seen on a dark part
#property float _Over                    // 1: even thin dirt hides the part's shine under a dull coat of its colour
#property float _Fade = 1
#property float _Last                    // 1: the last of it stands out more from the part, so that it isn't overlooked
#property float _Glint                   // 1: gleams, to be found
#property vector _GlintBand              // the plane on which the gleam is brightest: dot(position, xyz) = w
#property float _GlintWidth = 1
#property float _BumpHeightScale
#property float _EnvScale = 1
#property float _Ragged = 1              // 0: the clean edges that a blade leaves
#property float _BackFade = 1            // of the dirt that is seen through a clear part
#property texture _PicMap                // the part's picture
#property float _PicUv4
#property float _DirtGloss
#property float _DirtShine = 16
#property float _DarkDull
#property float _DustV2                  // 1: the layer only says where dust is, and its grain is made here
#property float _DustNoise = 16          // texels to a unit of the mesh
#property float _DustMatte
#property float _DustAmount = 1          // the alpha of a full coat
#property float _Mud                     // 1: the layer only says where mud is, and its body is made here
#property float _TexOn
#property texture _LookTex               // laid on from three sides, in place of the layer's colours
#property float _TexScale = 1
#property vector _TexSeed
#property vector _TexMir = 1 1 1 1
#property float _TexRand
#property vector _TexTint
#property vector _TexAvg = 1 1 1 1
#property float _Cull = 2
#property float _SrcBlend = 1
#property float _DstBlend = 10
#property float _ZWrite = 0
#property float _OffsetFactor
#property float _OffsetUnits = -2
#include "include/colour.glsl"
#include "include/survey.glsl"

#ifdef PASS_SurveyLit
vec3 vMeshNormal, vShade;
vec2 vEvenUv;
#else
varying vec3 vPosition, vMeshPosition, vMeshNormal;
centroid varying vec3 vNormal, vShade;
varying vec2 vEvenUv;         // for derivatives, which those of a centroid would spoil at a triangle's rim
centroid varying vec4 vUv;    // xy: the layer, zw: the part's picture

#ifdef VERTEX
void main()
{
    vec4 world = uModel * vec4(aPosition, 1);
    vPosition = world.xyz;
    vMeshPosition = aPosition;
    vMeshNormal = aNormal;
    vNormal = mat3(uNormalMatrix) * aNormal;
    vShade = aColour.rgb;
    vUv = vec4(aUv0.xy, (_PicUv4 > 0.5 ? aUv4.xy : aUv0.xy) * _PicMap_ST.xy + _PicMap_ST.zw);
    vEvenUv = aUv0.xy;
    gl_Position = uViewProjection * world;
}
#endif
#endif

#ifdef FRAGMENT
#include "include/light.glsl"

uniform vec4 _BaseMap_Size;
uniform float _DustOld, _LookTex_Premultiplied;
uniform float _DirtNoRelief;    // 1: the cheaper tiers draw dirt flat
uniform float _DirtOneAxis;     // 1: its relief shows only across the screen

const vec3 Luma = vec3(0.299, 0.587, 0.114);
const uvec3 Stride = uvec3(73856093u, 19349663u, 83492791u);

// What lies on a point: its colour in sRGB, how much of the part it hides, and its relief in texels.
struct Film
{
    vec3 colour;
    float hides, relief;
};

vec4 fourSpecks(uvec4 cells)
{
    cells = (cells ^ cells >> 15) * 0x2C1B3C6Du;
    cells = (cells ^ cells >> 12) * 0x297A2D39u;
    return vec4(cells >> 16) / 65535.0;
}

float blotch(vec3 place)
{
    vec3 t = smoothstep(0.0, 1.0, fract(place));
    uvec3 cell = uvec3(ivec3(floor(place))) * Stride;
    uvec4 corners = cell.x + cell.y + cell.z + uvec4(0u, Stride.x, Stride.y, Stride.x + Stride.y);
    vec4 level = mix(fourSpecks(corners), fourSpecks(corners + Stride.z), t.z);
    return mix(mix(level.x, level.y, t.x), mix(level.z, level.w, t.x), t.y);
}

// Blotches so many to a texel, round 0; they fade out before they are too small for the screen.
float grain(vec3 texels, float frequency, float texelsAPixel)
{
    const mat3 Askew = mat3(0.8, 0.36, -0.48, -0.6, 0.48, -0.64, 0.0, 0.8, 0.6);
    return (blotch(Askew * texels * frequency) - 0.5) * smoothstep(1.3, 0.55, frequency * texelsAPixel);
}

// Here and there a crumb: up to 1 on a pale one, down to -1 on a dark one.
float moteAt(vec3 texels, float texelsAPixel)
{
    const float Apart = 1.9;
    uvec3 cell = uvec3(ivec3(floor(texels / Apart))) * Stride;
    vec4 luck = fourSpecks(cell.x + cell.y + cell.z + uvec4(1u, 7919u, 104729u, 1299709u));
    float away = length(fract(texels / Apart) - 0.25 - 0.5 * luck.xyz) * Apart, size = fract(luck.w * 17.0), radius = 0.1 + 0.26 * size * size;
    float inside = saturate((radius - away) / max(texelsAPixel, 1e-3) + 0.5) * smoothstep(1.2, 0.5, texelsAPixel);
    return inside * (step(0.68, luck.w) - step(luck.w, 0.14));
}

// The smaller mips would mix in the neighbouring pieces of the layout, and draw its seams on the part.
vec4 layerAt(float x, float y, float texelsAPixel)
{
    return textureLod(_BaseMap, vUv.xy + vec2(x, y) / _BaseMap_Size.xy, clamp(log2(texelsAPixel + 1e-4) - 0.5, 0.0, 1.5));
}

#ifndef NO_LookTex
vec4 lookTile(vec2 place, float other)
{
    vec2 turned = mat2(0.6, 0.8, -0.8, 0.6) * place * 0.83 + 0.37;
    return straight(mix(texture(_LookTex, place), texture(_LookTex, turned), other), _LookTex_Premultiplied);
}

vec4 lookTexture()
{
    vec3 place = vMeshPosition * _TexScale * _TexMir.xyz + _TexSeed.xyz, weights = vMeshNormal * vMeshNormal;
    weights = weights * weights + 1e-6;
    float other = _TexRand * smoothstep(0.4, 0.6, blotch(place * 1.3));
    vec4 texel = lookTile(place.zy, other) * weights.x + lookTile(place.xz, other) * weights.y + lookTile(place.xy, other) * weights.z;
    texel /= weights.x + weights.y + weights.z;
    vec3 colour = toSrgb(texel.rgb), tinted = min(_TexTint.rgb * dot(colour, Luma) / max(_TexAvg.w, 0.02), 1.0);
    return vec4(mix(colour, tinted, _TexTint.a), texel.a);
}
#endif

// A full coat hides most of the part, more in grooves and less on raised edges. Where a tool has cut through it, its border is
// sharp and carries a pale ridge; where it only thins out, it does so in grains.
Film dust(vec3 colour, vec3 under, float cover, float steep, float cloud, float fine, float mote, float groove, float raised)
{
    float border = cover + _Ragged * (0.3 * fine + 0.2 * cloud) * min(4.0 * cover * (1.0 - cover), 1.0);
    float cut = smoothstep(0.03, 0.1, steep);
    float there = mix(smoothstep(0.05, 0.95, border), smoothstep(0.5, 0.64, border), cut);
    float ridge = cut * there * smoothstep(0.97, 0.72, border);

    float full = mix(0.87, 0.94, _DustAmount) + 0.2 * cloud + 0.1 * fine + 0.3 * groove - 0.3 * raised;
    float hides = mix(0.62 * pow(max(cover, 0.0), 0.8) * (1.0 + 0.9 * fine), full, there) + 0.25 * ridge;
    // Greyer than it was painted, since the sun and the lamp are both warm.
    colour = mix(colour, vec3(0.97, 1.0, 1.08) * (0.36 + 0.26 * dot(colour, Luma)), 0.78);
    // Where it is thick it differs more from the part: paler on a dark one, darker on a light one.
    float against = mix(1.0, -0.6, smoothstep(0.65, 0.75, dot(under, Luma)));
    colour *= 1.0 + against * (0.13 * cloud + 0.14 * fine) + 0.17 * ridge + 0.22 * mote * there;
    return Film(colour, min(hides + 0.1 * abs(mote) * there, 0.98), (0.2 * fine + 0.2 * abs(mote)) * there);
}

// Dried in cakes: dark and steep at their borders, with a pale rough crust, damp in the grooves. A tool takes the crust off in flakes,
// and leaves a smear until that is gone, too.
Film mud(vec3 colour, float cover, float steep, float lumps, float cloud, float fine, float mote, float groove, float raised)
{
    float flakes = cover + 1.1 * lumps + 0.5 * cloud + 0.25 * fine, border = cover + 0.12 * fine + 0.1 * cloud;
    float cut = smoothstep(0.03, 0.1, steep), full = smoothstep(0.85, 0.97, cover);
    float crust = max(mix(smoothstep(0.56, 0.66, flakes), smoothstep(0.4, 0.52, border), cut), full);
    float rim = cut * smoothstep(0.98, 0.6, border), smear = 0.62 * smoothstep(0.0, 0.5, cover) * (1.0 + 0.5 * fine + 0.5 * cloud);
    float damp = smoothstep(-0.12, 0.28, lumps + 0.5 * cloud + 0.7 * groove - 0.5 * raised);
    vec3 crusted = mix(colour * 1.22, colour * vec3(0.66, 0.6, 0.56), damp) * (1.0 + 0.25 * cloud + 0.14 * fine + 0.25 * mote - 0.42 * rim);
    float relief = 3.2 * lumps + 0.9 * cloud + 0.2 * fine + 0.3 * abs(mote);
    return Film(mix(colour * 0.74, crusted, crust), max(smear, 0.98 * crust), relief * crust);
}

// The layer's texels are coarser than the screen's pixels: grain breaks up their soft steps. Where a tool has cut through a full
// film, its border is sharp, and dark with what was pushed there; but what goes by itself at the end must be soft.
Film painted(vec3 colour, float alpha, float steep, float cloud, float fine)
{
    float cut = _Ragged * (1.0 - _Last) * smoothstep(0.12, 0.22, steep), border = alpha + 0.16 * fine + 0.1 * cloud;
    float rim = cut * smoothstep(0.3, 0.5, border) * smoothstep(0.85, 0.6, border);
    alpha = mix(alpha, alpha * smoothstep(0.2, 0.42, border), cut);
    colour *= 1.0 - 0.2 * rim;
    float rough = _Ragged * (1.0 - 0.7 * _DirtGloss);
    float hides = alpha + rough * (1.1 * fine + 0.5 * cloud) * alpha * (1.0 - alpha);
    hides = saturate(hides * (1.5 - 0.5 * hides));
    colour = mix(colour, vec3(dot(colour, Luma)), 0.18) * (0.88 + rough * 0.25 * fine);
    return Film(colour, hides, 0.3 * rough * fine * alpha);
}

void tilt(inout Surface surface, vec2 risePerPixel)
{
    vec3 across = dFdx(surface.position), up = dFdy(surface.position);
    vec3 alongX = cross(up, surface.normal), alongY = cross(surface.normal, across);
    float area = dot(across, alongX);
    vec3 slope = (risePerPixel.x * alongX + risePerPixel.y * alongY) * sign(area) / max(abs(area), 1e-12);
    // At the outline the least tilt would turn a pixel from the eye, and make it flash.
    float facesEye = smoothstep(0.05, 0.4, dot(surface.normal, normalize(uCameraPosition - surface.position)));
    surface.normal = normalize(surface.normal - facesEye * slope / max(1.0, 1.5 * length(slope)));
}

#ifdef PASS_SurveyLit
void recallDirt()
{
    recall();
    vMeshNormal = normalize(vNormal * mat3(uModel));
    vShade = vColour.rgb;
    vEvenUv = vUv.zw;
    vUv = vec4(vUv.zw, vUv.xy * _PicMap_ST.xy + _PicMap_ST.zw);
}
#endif

void main()
{
#ifdef PASS_SurveyLit
    recallDirt();
#endif
    vec2 stepX = dFdx(vEvenUv) * _BaseMap_Size.xy, stepY = dFdy(vEvenUv) * _BaseMap_Size.xy;
    float span = min(length(stepX), length(stepY));
    vec4 layer = layerAt(0.0, 0.0, span);
    vec4 around = vec4(layerAt(0.7, 0.0, span).a, layerAt(-0.7, 0.0, span).a, layerAt(0.0, 0.7, span).a, layerAt(0.0, -0.7, span).a);
    around /= _DustAmount;
    vec2 gradient = (around.xz - around.yw) / 1.4;
    float cover = min(layer.a / _DustAmount, 1.0), smoothed = min(0.4 * cover + dot(around, vec4(0.15)), 1.0);
    vec3 colour = min(layer.rgb / max(layer.a, 1e-4), 1.0);

    Surface surface = plainSurface(vPosition, vNormal, colour);
    surface.openness = max(vShade.r, max(vShade.g, vShade.b));
    vec3 texels = vMeshPosition * _DustNoise * 256.0 / _BaseMap_Size.x;
    float texelsAPixel = max(length(dFdx(texels)), length(dFdy(texels)));
    float pixel = max(max(length(dFdx(vPosition)), length(dFdy(vPosition))), 1e-7), texel = pixel / max(texelsAPixel, 1e-5);
    float cloud = 0.65 * grain(texels, 0.11, texelsAPixel) + 0.45 * grain(texels, 0.37, texelsAPixel);
    float fine = 0.7 * grain(texels, 1.3, texelsAPixel), steep = length(gradient) * _BaseMap_Size.x / 256.0, mote = 0.0;
#ifndef _LOOK_LITE
    mote = moteAt(texels, texelsAPixel);
    fine += 0.7 * grain(texels, 3.1, texelsAPixel);
#endif
    float bend = dot(dFdx(surface.normal), dFdx(vPosition)) + dot(dFdy(surface.normal), dFdy(vPosition));
    float raised = smoothstep(0.15, 0.8, bend * texel / (pixel * pixel));

    vec3 under = _BaseColor.rgb;
#ifndef NO_PicMap
    under *= pictureAt(_PicMap, vUv.zw).rgb;
#endif
    vec3 underSrgb = toSrgb(under);
    Film film = painted(colour, cover, steep, cloud, fine);
    if (_DustV2 * (1.0 - _DustOld) > 0.5)
        film = dust(colour, underSrgb, smoothed, steep, cloud, fine, mote, 1.0 - surface.openness, raised);
    if (_Mud > 0.5)
    {
        float lumps = 0.7 * grain(texels, 0.045, texelsAPixel) + 0.3 * grain(texels, 0.09, texelsAPixel);
        film = mud(colour, smoothed, steep, lumps, cloud, fine, mote, 1.0 - surface.openness, raised);
    }
#ifndef NO_LookTex
    vec4 look = lookTexture();
    if (_TexOn > 0.5)
        film = painted(look.rgb, look.a * cover, steep, cloud, fine);
#endif

    // Dirt in the part's own colour would be overlooked: it is darker than that, or on a dark part lighter.
    float alike = 1.0 - smoothstep(0.1, 0.3, distance(film.colour, underSrgb));
    film.colour = clamp(film.colour + alike * mix(0.13, -0.17, smoothstep(0.15, 0.25, dot(underSrgb, Luma))), 0.0, 1.0);

    // What a tool has only thinned is still plain to see; an even coat of dust is thin from the start.
    film.hides = mix(film.hides, sqrt(max(film.hides, 0.0)), max(0.7 * (1.0 - max(_DustV2, _Mud)), 0.5 * _Last) * smoothstep(0.05, 0.2, film.hides));
    // Lighter or darker, but of its own hue: tinted against the part's, it would look like paint.
    float apart = dot(film.colour - underSrgb, vec3(0.3, 0.59, 0.11));
    film.colour = clamp(film.colour + _Last * (apart < 0.0 ? -0.16 : 0.12), 0.0, 1.0);

#ifndef PASS_SurveyLit
    vec2 rise = vec2(dot(gradient, stepX) + dFdx(film.relief), dot(gradient, stepY) + dFdy(film.relief));
    if (_DirtNoRelief < 0.5)
        tilt(surface, rise * vec2(1.0, 1.0 - _DirtOneAxis) * texel * min(_BumpHeightScale, 1.0));
#endif

    // The blend adds light, in which thin pale dirt would be too strong and thin dark dirt too weak. So this finds the least alpha,
    // and the colour to go with it, that turn the part into the painter's mix.
    vec3 mixed = toLinear(mix(underSrgb, film.colour, film.hides)), darkened = 1.0 - mixed / max(under, 1e-3);
    float dulls = max(_Over * 0.85, max(_DustMatte, _DarkDull * 0.8)) * smoothstep(0.0, 0.6, film.hides);
    float alpha = max(mix(film.hides, 1.0, dulls), max(darkened.r, max(darkened.g, darkened.b)));
    surface.colour = max(mixed - (1.0 - alpha) * under, 0.0) / max(alpha, 1e-3) * mix(vShade, vec3(1), 0.25);
    surface.roughness = 0.95;
    surface.reflections = _EnvScale * (1.0 - max(_DarkDull, _DustMatte));
    surface.coat = _DirtGloss * smoothstep(0.1, 0.55, film.hides);
    surface.coatRoughness = 1.3 * inversesqrt(_DirtShine + 2.0);

    // A thin brown film needs all its glow to show on a dark part; pale dirt is held back, or it would shine in the shade.
    float glows = _DustV2 > 0.5 ? 0.12 * film.hides : 1.0 / (1.0 + 12.0 * dot(_Glow.rgb, Luma));
    vec3 light = shade(surface) * alpha + _Glow.rgb * glows * film.hides * surface.openness;
    // A warm light that passes over the dirt, which is still seen in it; a tinge of its colour stays, or pale dirt would show nothing.
    // On a pale part that would pass for clean: there the dirt darkens, and its thin borders glow like embers. On gold, red or cream those
    // would, too: there it shines in a cold white, which no paint has.
    float along = (dot(vPosition, _GlintBand.xyz) - _GlintBand.w) / _GlintWidth, glint = _Glint * smoothstep(0.02, 0.2, film.hides);
    float band = exp2(-4.0 * along * along) * surface.openness, shine = dot(underSrgb, Luma), warmth = underSrgb.g / max(underSrgb.r, 1e-3);
    // The colour of brass and steel comes darkened.
    float bright = smoothstep(0.06, 0.14, shine) * smoothstep(0.4, 0.55, warmth) * smoothstep(1.1, 1.0, warmth) * step(0.2, _Over);
    float pale = max(smoothstep(0.32, 0.48, shine), bright);
    float tinge = min(glint * mix(0.12 + 0.12 * band, 0.16 + 0.2 * band, pale), 0.65), thin = smoothstep(0.6, 0.25, film.hides);
    vec3 gold = vec3(1.0, 0.62, 0.2) * (0.8 * tinge + 0.26 * glint * band), ember = mix(vec3(0.3, 0.05, 0.01), vec3(0.9, 0.25, 0.02), thin) * (tinge + 0.1 * glint * band);
    float warm = smoothstep(0.25, 0.4, (underSrgb.r - underSrgb.b) / max(underSrgb.r, 1e-3)) * step(underSrgb.g, underSrgb.r);
    // Eyes that don't tell red from green take pale pink for that white: it keeps the embers.
    warm *= 1.0 - smoothstep(0.55, 0.62, shine) * smoothstep(0.08, 0.02, underSrgb.g - underSrgb.b);
    vec3 ice = vec3(0.5, 0.97, 1.0) * (1.35 * tinge + 0.25 * glint * band);
    light = light * (1.0 - tinge) * (1.0 + 1.2 * glint * band * (1.0 - pale)) + mix(mix(gold, ember, pale), ice, warm);
    alpha = mix(alpha, 1.0, tinge);
    oColour = vec4(light, alpha) * _Fade;
#ifndef PASS_SurveyLit
    oColour *= gl_FrontFacing ? 1.0 : _BackFade;
#endif
}
#endif
