// A room of device-lit.glsl: the new coat of a refinish, and the paint that the player brushes on.
#ifndef NO_CoatMap
uniform sampler3D _CoatMap;
#endif

// On the cheap tiers, marks stand still: what stirs in every frame would never get smooth edges there.
#ifdef _LOOK_LITE
const float MarksTime = 0.0;
#else
#define MarksTime uTime
#endif

// What still waits for paint is hatched: pale on a dark colour and dark on a pale one, so that it shows beside any paint.
void hatch(inout Skin skin, vec3 place, float amount)
{
    float luma = lumaOf(skin.s.colour);
    bool pale = luma > 0.18;
    vec3 ink = pale ? vec3(0.05, 0.035, 0.06) : vec3(0.9, 0.82, 0.66);
    float across = abs(fract(dot(place, vec3(1, 0.83, 1.21)) * 11.0 - MarksTime * 0.4) - 0.5) * 2.0;
    float stroke = amount * smoothstep(0.56, 0.7, across) * (pale ? mix(0.55, 0.9, luma) : 0.6);
    skin.s.colour = mix(skin.s.colour, ink, stroke);
    skin.s.coat *= 1.0 - stroke;
    skin.s.roughness = mix(skin.s.roughness, 0.9, stroke);
    skin.glow = mix(skin.glow, ink * 0.2, stroke);
}

// 0 worn, 0.5 sanded, 1 freshly coated. A cell keeps four levels, so that the two sides of a thin wall stay apart.
float coatLevel()
{
    float level = 0.0;
#ifndef NO_CoatMap
    vec3 n = vAge.xyz;
    vec4 weights = max(vec4(n.x + n.y + n.z, n.x - n.y - n.z, n.y - n.x - n.z, n.z - n.x - n.y), 0.0);
    weights *= weights;
    level = dot(textureLod(_CoatMap, (vWear.xyz - _CoatBox.xyz) * _CoatInv.xyz, 0.0), weights) / max(dot(weights, vec4(1)), 1e-5);
#endif
    return _CoatBox.w > 1.5 ? 1.0 : level * _CoatBox.w;
}

float wornUnderCoat(float level)
{
    return 1.0 - (_CoatK.x > 0.5 ? smoothstep(0.08, 0.46, level) : smoothstep(0.55, 0.9, level));
}

void layCoat(inout Skin skin, float level)
{
    vec3 own = skin.own;
    float fresh = smoothstep(0.56, 0.94, level);
#ifndef NO_CoatMap
    float sanded = smoothstep(0.1, 0.46, level) * _CoatK.x;
    float strokes = sin(dot(vWear.xyz, vec3(90, 150, 170)) + 5.0 * sin(dot(vWear.xyz, vec3(23, 9, -17))));
    vec3 pale = mix(mix(own, vec3(lumaOf(own)), 0.3), mix(vec3(0.72, 0.7, 0.66), vec3(0.74, 0.56, 0.34), _CoatK.y), 0.42);
    skin.s.colour = mix(skin.s.colour, pale * (1.0 + 0.035 * strokes), sanded);
    skin.s.roughness = mix(skin.s.roughness, 0.9, sanded);
    skin.s.metal *= 1.0 - 0.7 * sanded;
    skin.s.coat *= 1.0 - sanded;
    skin.glow += vec3(1, 0.56, 0.16) * max(_CoatK.w, 0.0) * (1.0 - sanded) * (0.16 + 0.12 * sin(MarksTime * 5.0)) * _CoatBox.w;
#endif
    float wet = _CoatBox.w > 1.5 ? 0.0 : _CoatInv.w;
    skin.s.colour = mix(skin.s.colour, own * mix(vec3(1), vec3(1.04, 0.92, 0.76), _CoatK.y) * (1.0 - 0.14 * wet), fresh);
    skin.s.roughness = mix(skin.s.roughness, _CoatK.z * (1.0 - 0.5 * wet), fresh);
    skin.s.metal = mix(skin.s.metal, _Metallic, fresh);
    skin.s.coat = mix(skin.s.coat, mix(0.7, 1.0, wet), fresh);
    skin.s.coatRoughness = mix(skin.s.coatRoughness, 0.08, fresh);
#ifndef NO_CoatMap
    if (_CoatK.w < 0.0)
        hatch(skin, 0.75 * (vWear.xyz - _CoatBox.xyz) * max(_CoatInv.x, max(_CoatInv.y, _CoatInv.z)), -_CoatK.w * (1.0 - smoothstep(0.84, 0.95, level)));
#endif
}

#ifdef _FLOOD
uniform sampler2D _FloodMap, _FloodDepth, _LookPaintTex;
uniform mat4 _FloodInv;
uniform vec4 _FloodC, _FloodS, _FloodSame, _FloodShine, _FloodFx, _FloodBare, _FloodPal[40], _FloodPalFx[40];
uniform float _FloodTexel, _FloodEdge, _FloodTone, _FloodDepthOn, _FloodDepthEps, _FloodPalN;

// The place in the palette of the colour that is nearest to this one; -1 without a palette.
int placeOf(vec3 paint)
{
    int place = -1;
    float nearest = 1e9;
    for (int i = 0; i < min(int(_FloodPalN), 40); i++)
    {
        vec3 apart = sqrt(max(_FloodPal[i].rgb, 0.0)) - sqrt(paint);
        if (dot(apart, apart) < nearest)
        {
            nearest = dot(apart, apart);
            place = i;
        }
    }
    return place;
}

// 1 glitter, 2 metallic, 3 pearl, 4 chrome, 5 holographic, 6 glowing.
void layPaintFinish(inout Skin paint, float finish, vec2 place)
{
    float away = 1.0 - facingEye(paint.s);
    // The window, up and to the left, as flakes under a clear coat mirror it: 1 in the middle of a broad, soft highlight.
    float mirrors = saturate(dot(paint.s.normal, normalize(normalize(uCameraPosition - paint.s.position) + vec3(0.45, 0.5, -0.2))));
    vec3 flake = fract(sin(mat2x3(127.1, 269.5, 419.2, 311.7, 183.3, 371.9) * floor(place * 210.0)) * 4375.85);
    vec3 own = paint.s.colour;
    if (finish > 5.5)
    {
        paint.s.colour = own * 0.5;
        paint.s.roughness = 0.55;
#ifdef _LOOK_LITE
        // What breathes would never stand still, and so stay coarse.
        const float Breath = 0.96;
#else
        float Breath = 0.92 + 0.08 * sin(uTime * 2.0);
#endif
        paint.glow += (own * (0.55 + 0.9 * away) + mix(own, vec3(1), 0.4) * 0.55 * away * away) * Breath;
    }
    else if (finish > 4.5)
    {
        paint.s.colour = mix(own, rainbow(1.6 * away + 1.3 * (place.x + place.y)), 0.55);
        paint.s.metal = 0.5;
    }
    else if (finish > 3.5)
    {
        paint.s.metal = 1.0;
        paint.s.roughness = 0.08;
    }
    else if (finish > 2.5)
    {
        // From rose through lilac to a cold green, and never through the rainbow's strong colours.
        vec3 nacre = vec3(0.8, 0.8, 0.97) + vec3(0.22, -0.18, 0) * sin(11.0 * mirrors + 4.0 * away + 5.0 * (place.x - place.y));
        paint.s.colour = mix(own * nacre, nacre * 0.8, 0.1 + 0.5 * away) * 0.9;
        paint.s.roughness = 0.36;
        paint.s.metal = 0.3;
        paint.glow += nacre * (0.03 + 0.26 * pow(mirrors, 40.0) + 0.25 * away * away) * paint.s.openness;
    }
    else if (finish > 1.5)
    {
        float face = pow(mirrors, 7.0), grain = 0.86 + 0.28 * flake.z;
        paint.s.colour = own * mix(0.2, 0.7, face) * grain;
        paint.s.metal = 0.85;
        paint.s.roughness = 0.32;
        paint.glow += mix(own, vec3(1), 0.2) * 0.55 * pow(mirrors, 34.0) * grain * grain * paint.s.openness;
    }
    else if (finish > 0.5)
    {
        float catches = smoothstep(0.8, 1.0, sin(dot(flake - 0.5, paint.s.normal * 22.0) + 40.0 * flake.x)) * step(0.55, flake.y);
        paint.s.colour = own * (0.55 + 0.7 * flake.z);
        paint.s.metal = 0.35;
        paint.glow += mix(own, vec3(1), 0.45) * catches * (0.35 + 0.9 * pow(mirrors, 4.0));
    }
}

// The paint is a picture of six tiles, one for each side of a box round the device; a face reads the side that it looks to. Six more are for
// what lies behind each side's front, and six for what lies behind that.
void layPaint(inout Skin skin, vec3 facing)
{
    vec3 p = (_FloodInv * vec4(skin.s.position, 1)).xyz - _FloodC.xyz, n = mat3(_FloodInv) * facing, lean = abs(n);
    int axis = lean.y >= lean.x && lean.y >= lean.z ? 1 : lean.x >= lean.z ? 0 : 2;
    float sense = n[axis] >= 0.0 ? 1.0 : -1.0;
    int side = (axis == 1 ? 0 : axis == 0 ? 2 : 4) + (sense > 0.0 ? 0 : 1);
    vec2 tile = vec2(side % 3, side / 3), place = _FloodS[axis] * (axis == 1 ? p.zx : axis == 0 ? p.yz : p.xy) + 0.5;

    for (int behind = 0; behind < 2 && _FloodDepthOn > 0.5; behind++)
    {
        // The lowest of four, so that what shows just beside something in front of it is not taken to lie behind that.
        vec4 fronts = textureGather(_FloodDepth, (tile + clamp(place, 1.1 * _FloodTexel, 1.0 - 1.1 * _FloodTexel)) / vec2(3, 4));
        if (sense * p[axis] >= min(min(fronts.x, fronts.y), min(fronts.z, fronts.w)) - _FloodDepthEps)
            break;
        tile.y += 2.0;
    }
    vec4 texel = textureLod(_FloodMap, (tile + clamp(place, _FloodTexel, 1.0 - _FloodTexel)) / vec2(3, 6), 0.0);
    vec2 strokes = textureLod(_LookPaintTex, place * 2.0, 0.0).rg - 0.5;
    // The edge is never sharper than a pixel, or it would show its steps.
    float soft = clamp(0.7 * fwidth(texel.a), 0.12, 0.29);
    float takes = step(0.5, vGroup);
    if (_FloodSame.w > 0.0)
        takes *= 1.0 - smoothstep(0.8, 1.2, distance(skin.own, _FloodSame.rgb) / _FloodSame.w);
    float cover = smoothstep(_FloodEdge - soft, _FloodEdge + soft, texel.a) * takes;

    vec3 colour = toLinear(clamp(texel.rgb / max(texel.a, 0.004), 0.0, 1.0));
    Skin paint = Skin(skin.s, colour, 1.0, vec2(0), vec3(0));
    paint.s.colour = min(colour * (1.0 + 2.5 * _FloodTone), 1.0);
    paint.s.roughness = 0.3 + 0.08 * strokes.y;
    paint.s.metal = 0.0;
    int pot = placeOf(colour);
    layPaintFinish(paint, pot < 0 ? _FloodFx.x : _FloodPalFx[pot].x, place);
    if (abs(_FloodShine.x - float(side)) < 0.5)
        paint.glow += mix(colour, vec3(1), 0.6) * 0.6 * _FloodShine.z * bell((place.x + 0.3 * place.y - _FloodShine.y) * 7.0);

    skin.s.colour = mix(skin.s.colour, paint.s.colour, cover);
    skin.s.roughness = mix(skin.s.roughness, paint.s.roughness, cover);
    skin.s.metal = mix(skin.s.metal, paint.s.metal, cover);
    skin.s.coat = mix(skin.s.coat, 0.7, cover);
    skin.s.coatRoughness = mix(skin.s.coatRoughness, 0.12, cover);
    // Only a hint of the brush: on a flat face, any more tears the bands of light, and a finished coat looks patchy.
    skin.s.normal = normalize(skin.s.normal + cover * 0.008 * vec3(strokes.x, strokes.y, strokes.x - strokes.y));
    skin.alpha = max(skin.alpha, cover);
    skin.slope += 0.0015 * slopeOf(cover);
    skin.glow = mix(skin.glow, paint.glow, cover);
    bool asked = vGroup > 1.5 && (_FloodBare.y < 0.0 || int(_FloodBare.y) == side);
    if (_FloodBare.x > 0.0 && asked)
    {
        // The last of it glows between its hatches: icy on a strong colour, violet on a pale one or beside pale paint, so as to look like neither.
        float last = _FloodBare.z * max(takes - cover, 0.0) * (0.65 + 0.35 * sin(MarksTime * 4.0));
        vec3 light = lumaOf(skin.s.colour) > 0.5 || _FloodBare.w > 0.5 ? vec3(0.3, 0.12, 1.0) : vec3(0.75, 0.95, 1.0);
        skin.s.colour = mix(skin.s.colour, light, 0.75 * last);
        skin.glow += light * 0.3 * last;
        hatch(skin, p * max(_FloodS.x, max(_FloodS.y, _FloodS.z)), _FloodBare.x * (takes - cover));
    }
}
#endif
