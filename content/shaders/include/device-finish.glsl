// A room of device-lit.glsl: the finish that a thing left the factory with, and the bands of light that show it off.
uniform float _LookComicAmt, _LookPartSat, _LookPlasticGloss;
uniform vec4 _LookDepth;     // y: how much darker a rounded thing grows towards its outline
uniform vec4 _LookShine, _LookShineK;

// A surface while its layers are laid.
struct Skin
{
    Surface s;
    vec3 own;        // the colour that it has when new
    float alpha;
    vec2 slope;      // how much its relief rises to the next pixel across and up, in world units
    vec3 glow;
};

float lumaOf(vec3 colour)
{
    return dot(colour, vec3(0.2126, 0.7152, 0.0722));
}

float bell(float x)
{
    return exp2(-3.0 * x * x);
}

vec3 rainbow(float turn)
{
    return 0.5 + 0.5 * cos(6.2832 * (turn + vec3(0, 0.33, 0.67)));
}

float facingEye(Surface s)
{
    return saturate(dot(s.normal, normalize(uCameraPosition - s.position)));
}

vec2 slopeOf(float height)
{
    return vec2(dFdx(height), dFdy(height));
}

void bend(inout Surface s, vec2 rise)
{
    vec3 across = dFdx(s.position), up = dFdy(s.position);
    vec3 r1 = cross(up, s.normal), r2 = cross(s.normal, across);
    float area = dot(across, r1);
    vec3 slope = (rise.x * r1 + rise.y * r2) * sign(area) / max(abs(area), 1e-12);
    s.normal = normalize(s.normal - slope / max(1.0, 1.4 * length(slope)));
}

void layFinish(inout Skin skin)
{
    float gloss = _LookPlasticGloss > 0.0 ? _LookPlasticGloss : 1.0;
    float isPlastic = _Comic * (1.0 - _Metallic) * (1.0 - smoothstep(0.55, 0.75, _Roughness));
    skin.s.roughness = _Roughness * mix(1.0, gloss, isPlastic);
    skin.s.metal = _Metallic;
    skin.s.coat = _Clearcoat;
    skin.s.coatRoughness = _ClearcoatRoughness;
#ifndef NO_BaseMap
    // Printer's ink is matt, or a highlight would wipe a dark print off its pale ground: the mean of an eighth of the picture round it.
    vec2 size = vec2(textureSize(_BaseMap, 0));
    vec3 ground = _BaseColor.rgb * textureLod(_BaseMap, vUv.xy * _BaseMap_ST.xy + _BaseMap_ST.zw, log2(max(size.x, size.y) / 8.0)).rgb;
    float ink = smoothstep(0.3, 0.8, 1.0 - lumaOf(skin.own) / max(lumaOf(ground), 1e-3)) * paleness(ground);
    ink *= (1.0 - _Metallic) * (1.0 - _Sticker);
    skin.s.roughness = mix(skin.s.roughness, 1.0, ink);
    skin.s.coat *= 1.0 - ink;
#endif
    float bent = (_Ior - 1.0) / (_Ior + 1.0);
    skin.s.reflections = _EnvScale;
    skin.s.specular = _SpecularIntensity * _SpecularColor.rgb * bent * bent / 0.04;
    // The desk's sheen is for the lights alone, or it would grey the shade. A rough surface mirrors about a hundredth of them.
    vec3 sheen = coolSheen(max(_LookDeskSheen * 100.0 * _Desk, 1.0), skin.s.colour, _KeepsCool);
    skin.s.specular *= sheen;
    skin.s.reflections /= max(sheen.r, sheen.b);
    // Paint needs the texture that the grain would take.
#if !defined(_FLOOD) && !(defined(NO_RoughnessMap) && defined(NO_BumpHeightMap))
    vec2 place = _ObjSpaceWear > 0.5 ? vMeshPosition.xz + vMeshPosition.y : vUv.xy;
#ifdef NO_BumpHeightMap
    float grain = texture(_RoughnessMap, place).r;
#else
    float grain = texture(_BumpHeightMap, place).r;
    skin.slope += slopeOf(grain) * _BumpHeightScale * 0.08;
#endif
#ifndef NO_RoughnessMap
    skin.s.roughness *= grain;
#endif
#endif

    float away = 1.0 - facingEye(skin.s);
    vec3 film = rainbow(_IridescenceThickness / 700.0 * _IridescenceIor * (1.0 - 0.8 * away));
    skin.s.colour = mix(skin.s.colour, skin.s.colour * (0.7 + 0.5 * film) + 0.08 * film, _Iridescence * (0.4 + 0.6 * away));
    skin.s.colour += _SheenColor.rgb * mix(away * away * away, 0.6 * away, _SheenRoughness);
}

// The baked ambient shadow comes last, so that it lies on paint and dust as well.
void toneColour(inout Surface s, vec3 facing)
{
    float comic = _Comic * _LookComicAmt;
    float away = 1.0 - saturate(dot(facing, normalize(uCameraPosition - s.position)));
    vec3 colour = s.colour * _Calm.rgb;
    colour = max(mix(vec3(lumaOf(colour)), colour, 1.0 - _Calm.w + _Comic * _LookPartSat), 0.0);
    vec3 hue = colour / max(max(colour.r, colour.g), max(colour.b, 0.02));
    float deep = comic * (1.5 * (1.0 - s.openness) * (1.0 - 0.6 * s.metal) + 6.0 * _LookDepth.y * away * away);
    colour *= vColour.rgb;

    // Hollows and outlines grow deeper in the thing's own hue, as a painter would shade them. What is pale lights its own hollows, and
    // its shade is a cooler cream: a brown one would look like brass.
    float pale = paleness(colour / max(s.openness, 0.25)) * (1.0 - s.metal);
    float bounced = 1.0 / (1.0 - 0.85 * pale * (1.0 - s.openness));
    s.openness *= bounced;
    s.colour = colour * bounced * mix(vec3(1), mix(hue * 0.62, vec3(0.8, 0.83, 0.88), pale), saturate(deep));
}

// 1 before the band that makes a part new, 0 behind it.
float notRevealed(vec3 position)
{
    float width = max(_OldRevealK.x, 1e-4);
    return _OldRevealK.w > 0.5 ? smoothstep(-0.25, 0.25, (dot(position, _OldReveal.xyz) - _OldReveal.w) / width) : 1.0;
}

// The light of that band and of the shine that crosses a finished device.
vec3 sweeps(Surface s)
{
    float away = 1.0 - facingEye(s), kind = _OldRevealK.z;
    vec3 own = s.colour / max(max(s.colour.r, s.colour.g), max(s.colour.b, 0.05));
    // The band rides over the form, as a reflection would.
    float at = (dot(s.position, _OldReveal.xyz) - _OldReveal.w) / max(_OldRevealK.x, 1e-4) + 0.3 * dot(s.normal, _OldReveal.xyz);
    vec3 tint = kind > 2.5 ? vec3(1, 0.66, 0.3) : kind > 1.5 ? vec3(0.7, 0.92, 1) : kind > 0.5 ? vec3(1, 0.98, 0.95) : vec3(1, 0.88, 0.66);
    float hard = kind > 0.5 && kind < 2.5 ? 1.0 : 0.0;
    float band = bell(at * mix(3.2, 5.0, hard)) * mix(1.15, 1.3, hard) + mix(0.2, 0.6, hard) * bell((at + 0.5) * 12.0);
    vec3 after = own * (0.3 * bell(at) + (0.04 + 0.3 * away * away) * (1.0 - smoothstep(-0.3, 0.1, at)));
    vec3 light = (tint * band * (0.45 + 0.55 * _OldRevealK.y) + after * _OldRevealK.y) * _OldRevealK.w;

    float shine = (dot(s.position, _LookShine.xyz) - _LookShine.w) / max(_LookShineK.x, 1e-4) + 0.5 * dot(s.normal, _LookShine.xyz);
    float gleam = (bell(shine * 2.0) + 0.5 * bell((shine + 0.75) * 9.0)) * (1.0 - 0.6 * s.roughness) * _LookShineK.y;
    light += (mix(own, vec3(1, 0.96, 0.88), 0.65) * gleam * 0.85 + own * _LookShineK.z * (0.08 + 0.4 * away * away)) * _Wear;
    return light * mix(0.35, 1.0, s.openness);
}
