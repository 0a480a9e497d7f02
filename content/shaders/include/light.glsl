// The light that all lit shaders share: fill a Surface, call shade. For the fragment stage; it takes three of a shader's 16 textures.
// A light's colour is how bright a white card becomes that faces it.
#keywords _LOOK_PLANAR_SHADOW _LOOK_LITE
#include "include/colour.glsl"
#include "include/shadow.glsl"
#include "include/flat-shadow.glsl"
#include "include/room.glsl"

uniform vec3 uSunColour, uSkyColour;
uniform mat4 uSunView;
uniform vec4 uPanes;       // xy: columns and rows (0: open air), zw: the window's size
uniform vec2 uPaneEdge;    // x: half a bar, y: half the blur
uniform vec3 uPanePool;    // xy: where the light is full, z: 1 / how far it reaches
uniform vec3 uLampColour, uLampDirection;
uniform vec4 uLampPlace;   // w: 1 / range
uniform vec2 uLampCone;    // the cosines of the rim and of the full light
uniform int uPointCount;
uniform vec4 uPointPlaces[8], uPointColours[8];    // strongest first
uniform sampler3D uReflections;
uniform vec3 uRoomStrength;    // x: of its light, y: of its reflections, z: of the sheen
uniform sampler2D uOcclusion;
uniform vec4 uOcclusion_Size;
uniform float uOcclusionOn, uUnshadowed;
uniform vec3 uRoomTint;
uniform vec4 uLowering;        // what is held up is lit further along the line of sight: at p + p * w + xyz
uniform vec4 _LookShadeTint;   // the hue of what the sun doesn't reach, and in w its brightness; all 0 for none
uniform vec3 _LookDeskSheen;   // what the desk mirrors of the lights: it lets warm light show as warm on a blue mat

struct Surface
{
    vec3 position, normal, colour;
    float roughness, metal, coat, coatRoughness;
    float openness;       // the baked ambient shadow: 1 in the open
    float reflections;    // scales what it mirrors of the room
    vec3 specular;        // scales what a non-metal mirrors
    vec3 moved;           // how far its centroid moved the normal, which would spoil derivatives at a triangle's rim
};

Surface plainSurface(vec3 position, vec3 normal, vec3 colour)
{
    // A mesh without normals is lit face by face.
    vec3 ofFace = cross(dFdy(position), dFdx(position));
    normal = dot(normal, normal) > 0.0 ? (gl_FrontFacing ? normal : -normal) : ofFace;
    return Surface(position, normalize(normal), colour, 0.5, 0.0, 0.0, 0.1, 1.0, 1.0, vec3(1), vec3(0));
}

vec3 movedBy(vec3 normal, vec3 even)
{
    vec3 moved = normal / max(length(normal), 1e-6) - even / max(length(even), 1e-6);
    return gl_FrontFacing ? moved : -moved;
}

// 0 for what lies or stands on the desk, rising to 1 as a thing is lifted.
float heldUp()
{
#ifdef IS_DESK
    return 0.0;
#else
    return min(uLowering.w * 5.0, 1.0);
#endif
}

// The share of the sun that the window lets through to a point. On what is held the bars are only a soft hint: it is worked on.
float throughPanes(vec3 position)
{
    if (uPanes.x == 0.0)
        return 1.0;
    vec2 place = (uSunView * vec4(position, 1)).xy + uPanes.zw / 2.0;
    vec2 pane = uPanes.zw / uPanes.xy;
    vec2 middle = (clamp(floor(place / pane), vec2(0), uPanes.xy - 1.0) + 0.5) * pane;
    float blur = uPaneEdge.y + 0.9 * heldUp();
    vec2 inside = smoothstep(-blur, blur, pane / 2.0 - uPaneEdge.x - abs(place - middle));
    vec2 fromPool = (place - uPanes.zw / 2.0 - uPanePool.xy) * uPanePool.z;
    return mix(inside.x * inside.y, 0.9, 0.55 * heldUp()) * max(1.0 - dot(fromPool, fromPool), 0.12);
}

// x: how open a point is to the room, y: to the sky; from the half-size picture, of whose pixels only those at this depth count.
vec2 occlusionAt(float depth, float skyOtherwise)
{
    vec2 otherwise = vec2(1, skyOtherwise);
    if (uOcclusionOn == 0.0 || uUnshadowed == 1.0)
        return otherwise;
    vec2 texel = gl_FragCoord.xy / uViewportRect.zw * uOcclusion_Size.xy - 0.5;
    vec3 sum = vec3(otherwise, 1) * 0.002;
    for (int i = 0; i < 4; i++)
    {
        vec2 corner = floor(texel) + vec2(i & 1, i >> 1);
        vec3 found = texelFetch(uOcclusion, ivec2(clamp(corner, vec2(0), uOcclusion_Size.xy - 1.0)), 0).xyz;
        vec2 near = 1.05 - abs(texel - corner);
        float apart = (found.z - depth) / (depth * 0.004);
        sum += vec3(found.xy, 1) * near.x * near.y / (1.0 + apart * apart);
    }
    return mix(sum.xy / sum.z, otherwise, uUnshadowed);
}

float highlight(float roughness, float lightSize, float toHalf, float facesLight, float facesEye)
{
    float width = min(roughness * roughness + lightSize * 0.5, 1.0);
    float slope = toHalf * toHalf * (width * width - 1.0) + 1.0;
    return width * width / (slope * slope) * 0.5 / mix(2.0 * facesLight * facesEye, facesLight + facesEye, width);
}

float grazing(float cosine)
{
    float away = 1.0 - cosine;
    return away * away * away * away * away;
}

// Rough plastic, paper and wood are given less than they really mirror, or a veil of sheen would grey their colours.
vec3 mirroredStraightOn(Surface s)
{
    return mix(s.specular * mix(0.042, 0.02, s.roughness), s.colour, s.metal);
}

vec3 litBy(Surface s, vec3 toEye, vec3 toLight, float lightSize)
{
    float facesLight = saturate(dot(s.normal, toLight)), facesEye = max(dot(s.normal, toEye), 0.15);
    vec3 between = normalize(toEye + toLight);
    float toHalf = saturate(dot(s.normal, between)), edge = grazing(saturate(dot(toEye, between)));

    vec3 mirrored = mix(mirroredStraightOn(s), vec3(1), edge * 0.5);
    vec3 base = s.colour * (1.0 - s.metal) + mirrored * highlight(s.roughness, lightSize, toHalf, facesLight, facesEye);
    float coat = s.coat * mix(0.04, 0.5, edge);
    return mix(base, vec3(highlight(s.coatRoughness, lightSize, toHalf, facesLight, facesEye)), coat) * facesLight;
}

// The room's picture holds the window apart, in alpha, so that what stands in the way of the sky hides it too.
vec3 mirroredRoom(vec3 direction, float roughness, vec2 open)
{
    vec4 room = textureLod(uReflections, vec3(placeInRoomPicture(direction), (roughness * (RoomSlices - 1.0) + 0.5) / RoomSlices), 0.0);
    return room.rgb * uRoomStrength.y * open.x + room.a * uSkyColour * open.y;
}

// The share of the room that a surface mirrors, summed over all its facets (a curve fitted to the integral).
vec3 mirroredShare(vec3 straightOn, float roughness, float facesEye)
{
    vec4 fit = roughness * vec4(-1, -0.0275, -0.572, 0.022) + vec4(1, 0.0425, 1.04, -0.04);
    vec2 terms = vec2(-1.04, 1.04) * (min(fit.x * fit.x, exp2(-9.28 * facesEye)) * 0.5 * fit.x + fit.y) + fit.zw;
    // What a rough metal loses between its facets comes out again after a second bounce.
    return (straightOn * terms.x + terms.y) * (1.0 + straightOn * (1.0 / (terms.x + terms.y) - 1.0));
}

vec3 mattInRoom(vec3 matt, vec3 normal, vec2 open)
{
    // In a corner, light bounces between walls of the surface's own colour: it grows deeper there, not grey.
    vec3 bounced = open.x / (1.0 - matt * (1.0 - open.x) * 0.8);
    vec3 sky = uSkyColour * open.y * saturate(dot(normal, uToSun) * 0.9 + 0.1);
    return matt * (roomLightOn(normal) * uRoomTint * uRoomStrength.x * bounced + sky);
}

vec3 litByRoom(Surface s, vec3 toEye, vec2 open)
{
    vec3 light = mattInRoom(s.colour * (1.0 - s.metal), s.normal, open);
    float facesEye = saturate(dot(s.normal, toEye));
    vec3 mirror = reflect(-toEye, s.normal);
    vec2 seen = vec2(mix(open.x, 1.0, 0.35 * s.metal), open.y) * s.reflections * mix(s.openness, 1.0, s.metal);
    vec3 lobe = normalize(mix(mirror, s.normal, s.roughness * s.roughness * s.roughness));
    vec3 share = mirroredShare(mirroredStraightOn(s), s.roughness, facesEye);
    float coat = s.coat * mix(0.04, 0.4, grazing(facesEye));
#ifdef _LOOK_LITE
    // One look at the room serves the surface and its coat.
    vec3 room = mirroredRoom(lobe, mix(s.roughness, s.coatRoughness, s.coat * (1.0 - s.metal)), seen);
    return mix(light + room * share, room, coat);
#else
    light += mirroredRoom(lobe, s.roughness, seen) * share;
    return coat > 0.0 ? mix(light, mirroredRoom(mirror, s.coatRoughness, seen), coat) : light;
#endif
}

// xyz: towards a lamp or point, w: the share of its light that arrives.
vec4 reachOf(vec4 place, vec3 position)
{
    vec3 toLight = place.xyz - position;
    float squared = max(dot(toLight, toLight), 0.01), ending = squared * place.w * place.w;
    float fade = saturate(1.0 - ending * ending);
    return vec4(toLight * inversesqrt(squared), fade * fade / squared);
}

// A loop of unknown length costs a software driver more than these few, even where there are none.
vec3 pointsOnMatt(vec3 position, vec3 normal)
{
    const int Strongest = 3;
    vec3 light = vec3(0);
    for (int i = 0; i < Strongest; i++)
    {
        vec4 point = reachOf(uPointPlaces[i], position);
        light += uPointColours[i].rgb * point.w * saturate(dot(normal, point.xyz));
    }
    return light;
}

// Where the normal turns fast from pixel to pixel, a sharp highlight would flicker: it is widened instead.
void calmHighlights(inout Surface s)
{
    vec3 across = dFdx(s.normal - s.moved), up = dFdy(s.normal - s.moved);
    float turning = min(0.12 * (dot(across, across) + dot(up, up)), 0.04);
    vec2 widths = max(vec2(s.roughness, s.coatRoughness), 0.04);
    widths *= widths;
    widths = sqrt(sqrt(min(widths * widths + turning, 1.0)));
    s.roughness = widths.x;
    s.coatRoughness = widths.y;
}

// A flat face mirrors a lamp all in one place, and what lies on the desk lies right under one: there it mirrors the wide lit shade, as a soft
// sheen, and not the bulb, which would burn out its print. Curves and edges keep their glints.
float broadened(Surface s)
{
    vec3 turnAcross = dFdx(s.normal - s.moved), turnUp = dFdy(s.normal - s.moved), across = dFdx(s.position), up = dFdy(s.position);
    float bent = sqrt((dot(turnAcross, turnAcross) + dot(turnUp, turnUp)) / max(dot(across, across) + dot(up, up), 1e-12));
    float flatness = 1.0 - smoothstep(0.5, 2.5, bent);
    return 0.6 * flatness * (1.0 - heldUp()) * (1.0 - s.metal);
}

// What gets through to a point: the shares of sun, lamp, room (open.x) and sky (open.y).
struct Arriving
{
    float sun, lamp, lampDistance;
    vec3 toLamp;
    vec2 open;
};

Arriving arrivingAt(vec3 position, vec3 normal, float openness)
{
#ifdef IS_DESK
    vec3 place = position;
#else
    vec3 place = position + position * uLowering.w + uLowering.xyz;
#endif
    vec4 lamp = reachOf(uLampPlace, place);
    lamp.w *= smoothstep(uLampCone.x, uLampCone.y, -dot(lamp.xyz, uLampDirection));
    Arriving arriving = Arriving(0.0, lamp.w, length(uLampPlace.xyz - place), lamp.xyz, vec2(1));

#ifdef _LOOK_PLANAR_SHADOW
    // The mask is too coarse for small hollows: the baked shadow keeps the lights out of them.
    float outOfHollow = mix(0.3, 1.0, smoothstep(0.5, 0.95, openness));
    vec2 lit = uUnshadowed == 1.0 ? vec2(1) : mix(flatShadow(place, uToSun, uLowering.w != 0.0), vec2(1), uUnshadowed);
    arriving.sun = lit.x * outOfHollow;
    arriving.lamp *= mix(0.25, 1.0, lit.y) * outOfHollow;
    arriving.open.x = mix(uLowering.w != 0.0 ? 0.45 : 0.72, 1.0, lit.y) * mix(0.85, 1.0, lit.x);
    arriving.open.y = mix(0.45, 1.0, lit.y) * mix(0.35, 1.0, lit.x) * outOfHollow;
#else
    float turn = 6.2832 * pixelNoise();
    if (dot(normal, uToSun) > -0.1)
        arriving.sun = uUnshadowed == 1.0 ? 1.0 : mix(sunShadow(place, normal, uSunMap.y, turn), 1.0, uUnshadowed);
    if (lamp.w > 0.0 && dot(normal, lamp.xyz) > 0.0 && uUnshadowed < 1.0)
        arriving.lamp *= mix(lampShadow(place, normal, lamp.xyz, arriving.lampDistance, turn), 1.0, uUnshadowed);
    arriving.open = occlusionAt((uView * vec4(place, 1)).z, mix(0.25, 1.0, arriving.sun));
#endif
    arriving.sun *= throughPanes(place);
    return arriving;
}

// 0 for full colours, 1 for those that hold much of every light: cream, ivory, white.
float paleness(vec3 colour)
{
    return smoothstep(0.12, 0.4, min(colour.r, min(colour.g, colour.b)));
}

vec3 shadeTint(float sun)
{
    vec3 hue = _LookShadeTint.rgb / max(dot(_LookShadeTint.rgb, vec3(0.3, 0.5, 0.2)), 1e-3);
    return _LookShadeTint.w > 0.0 ? mix(vec3(1), hue * _LookShadeTint.w, 0.16 * (1.0 - sun)) : vec3(1);
}

// What a mat of slate, steel or black is to mirror of each colour, less one, so that it doesn't look brown in warm light. A full blue or
// green, and what is warm, look like themselves in any.
uniform vec3 _LookCooler;

vec3 coolSheen(vec3 sheen, vec3 mat, float amount)
{
    float blue = mat.b / max(mat.r, 1e-3);
    float cool = smoothstep(1.0, 1.4, blue) * (1.0 - smoothstep(3.0, 6.0, blue)) * smoothstep(0.75, 0.95, mat.b / max(mat.g, 1e-3));
    return sheen * (1.0 + _LookCooler * amount * cool);
}

// The same light without anything mirrored, for the large and the plain. The sheen stands for the little of the lights that even a rough
// surface mirrors; the gains are those of the lights and of the shade.
vec3 shadeMatt(vec3 position, vec3 normal, vec3 colour, vec3 sheen, vec2 gains)
{
    const float OfRoom = 0.008;
    Arriving arriving = arrivingAt(position, normal, 1.0);
    vec3 light = uSunColour * arriving.sun * saturate(dot(normal, uToSun));
    light += uLampColour * arriving.lamp * saturate(dot(normal, arriving.toLamp));
    light += pointsOnMatt(position, normal);
    vec3 room = mattInRoom(colour + OfRoom, normal, arriving.open) * shadeTint(arriving.sun);
    return (colour + sheen) * light * mix(arriving.open.x, 1.0, 0.55) * gains.x + room * gains.y;
}

// Bands across the picture from its lower left to its upper right, which slide over a glossy face as it tilts or moves: a broad one
// with a streak beside it, and between them the colour deepens. They are faint on what stays on the desk.
vec3 withSheen(vec3 light, Surface s, float pale, vec3 toEye, Arriving arriving)
{
    vec3 upperLeft = vec3(-0.8, 0.6, 0) * mat3(uView);
    float place = dot(s.normal - toEye * 3.7, upperLeft) + 0.33, across = fract(place) - 0.5;
    vec3 bands = clamp(vec3(1, 1.25, 1.3) - abs(across - vec3(0, 0, -0.16)) * vec3(2.1, 9.5, 48), 0.0, 1.0);
    bands *= bands * (3.0 - 2.0 * bands);
    // A rim as narrow as a pixel turns through all of them, and would be a row of bright dots: it shows their mean.
    const vec3 Mean = vec3(0.48, 0.16, 0.03);
    bands = mix(bands, Mean, clamp((abs(dFdx(place)) + abs(dFdy(place))) * vec3(2, 4, 8) - 0.4, 0.0, 1.0));
    float gloss = saturate(max(1.6 * s.coat, 2.0 + 0.9 * s.metal - 3.6 * s.roughness)) * uRoomStrength.z * mix(0.3, 1.0, heldUp());
    vec3 mirrored = mix(vec3(1, 0.95, 0.8), s.colour * 3.0, s.metal) * (uSkyColour + uSunColour * 0.25);
    mirrored *= arriving.open.x * s.openness * s.reflections;
    // A side that is seen aslant mirrors what lies behind the thing, and no window: on its shade, a pale band would pass for dust.
    mirrored *= mix(smoothstep(0.5, 0.75, dot(s.normal, toEye)), 1.0, s.metal);
    // What is pale scatters far more light than it mirrors: it hardly deepens, or cream plastic would pass for brass.
    float deepened = (0.4 - 0.35 * bands.x) * (1.0 - s.metal) * (1.0 - 0.75 * pale);
    return light * (1.0 - gloss * deepened) + mirrored * gloss * dot(bands, vec3(0.015, 0.24, 0.2));
}

vec3 shade(Surface s)
{
    const float Brightest = 8.0;
    calmHighlights(s);
    bool isOrthographic = uProjection[3][3] == 1.0;
    vec3 toEye = isOrthographic ? -vec3(uView[0][2], uView[1][2], uView[2][2]) : normalize(uCameraPosition - s.position);

    float pale = paleness(s.colour / max(s.openness, 0.25)) * (1.0 - s.metal);
    Arriving arriving = arrivingAt(s.position, s.normal, s.openness);
    vec3 light = litBy(s, toEye, uToSun, 0.03) * uSunColour * arriving.sun;
    float lampSize = broadened(s) + uLampMap.y / arriving.lampDistance;
    if (arriving.lamp > 0.0)
        light += litBy(s, toEye, arriving.toLamp, lampSize) * uLampColour * arriving.lamp;
#ifdef _LOOK_LITE
    light += s.colour * pointsOnMatt(s.position, s.normal);
#else
    for (int i = 0; i < uPointCount; i++)
    {
        vec4 point = reachOf(uPointPlaces[i], s.position);
        light += litBy(s, toEye, point.xyz, 0.03) * uPointColours[i].rgb * point.w;
    }
#endif

    // The lights too are dimmed a little in corners, or a thing that stands in two of them would seem to float.
    light = light * mix(arriving.open.x, 1.0, 0.55 + 0.35 * s.metal) + litByRoom(s, toEye, arriving.open) * shadeTint(arriving.sun);
    light = withSheen(light, s, pale, toEye, arriving);
    // Warm light would turn cream to gold, and its shade to brown. The eye takes off the light's colour: so yellow fades on what is pale.
    float bright = dot(light, vec3(0.3, 0.5, 0.2)), yellow = saturate(2.0 - 2.0 * light.b / max(light.g, 1e-4));
    light = mix(light, vec3(bright), pale * yellow * mix(0.42, 0.08, saturate(bright)));
    return light * min(1.0, Brightest / max(light.r, max(light.g, max(light.b, 1e-4))));
}
