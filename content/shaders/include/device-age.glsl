// A room of device-lit.glsl: what hands and years do to a part. All of it lies in the device's own space, so it moves with the part.
#ifndef NO_OldEdges
uniform sampler3D _OldEdges;             // r: near a rim or ridge, g: near a groove
uniform vec4 _OldEdgesMin, _OldEdgesSize;
uniform sampler3D _LookOldMask;          // four unrelated noises
uniform sampler2DArray _LookOldCol;      // a layer for each kind of wear: its colour, and in alpha where it shows first
uniform sampler2D _LookWearTex;          // broad blotches, scratches, specks, finger marks
uniform vec4 _LookOld, _LookOldB, _OldWear, _OldWhere, _OldBoxC, _OldBoxH, _OldUp, _OldSpots[4];
uniform float _LookWearAll, _LookOldDebug;

const int Rust = 1, Chipped = 2, Faded = 3, Yellowed = 4, Scratched = 5, Cracked = 6, Burnt = 7, Water = 8, Verdigris = 9, Grime = 10;
const int PaintedMetal = 1, Steel = 2, Brass = 3, LightPlastic = 4, DarkPlastic = 5, Rubber = 7, Wood = 8, Glass = 9, Fabric = 11;
const int Edges = 1, Top = 2, Bottom = 3, Screws = 4, Inside = 5;

// Where on its part a point lies, each from 0 to 1, and how flat pictures are laid on it.
struct Site
{
    float edge, hollow, top, bottom, screw;
    float fiddly;    // on a small key, or in or beside an ornament: edges everywhere, where chips would look like mould
    vec4 broad, fine;
    vec2 uv, across, up;
    float unit;    // world units to one of the device's space
};

// How near a point is to two sides of its mesh's box at once: the outer corners, which are knocked first.
float nearBoxEdge(vec3 place)
{
    vec3 q = (place - _OldBoxC.xyz) / max(_OldBoxH.xyz, 1e-4), gap = (1.0 - abs(q)) * _OldBoxH.xyz;
    int roundAbout = int(_OldUp.w + 0.5);
    if ((roundAbout & 2) != 0)
        gap = vec3((1.0 - length(q.xz)) * _OldBoxH.x, gap.y, 9);
    else if ((roundAbout & 4) != 0)
        gap = vec3((1.0 - length(q.xy)) * _OldBoxH.x, gap.z, 9);
    else if ((roundAbout & 1) != 0)
        gap = vec3((1.0 - length(q.yz)) * _OldBoxH.y, gap.x, 9);
    float second = max(min(gap.x, gap.y), min(max(gap.x, gap.y), gap.z));
    return 1.0 - smoothstep(0.0, 1.6 * max(_OldWhere.w, 0.008), second);
}

Site siteOf(Surface s)
{
    Site site;
    vec3 place = vWear.xyz, normal = vAge.xyz, across = dFdx(place), up = dFdy(place);
    site.unit = sqrt((dot(dFdx(s.position), dFdx(s.position)) + 1e-12) / (dot(across, across) + 1e-12));
    site.broad = textureLod(_LookOldMask, place * 0.11 * _LookOld.y, 0.0);
    site.fine = textureLod(_LookOldMask, place.yzx * 0.6 * sqrt(_LookOld.y * max(_OldWhere.z, 1.0)), 0.0);

    // One flat picture is enough where three are usual: the noise frays the seam between two sides.
    vec3 lean = abs(normal) + 0.25 * site.fine.xyz;
    mat3x2 flatten = lean.y >= lean.x && lean.y >= lean.z ? mat3x2(1, 0, 0, 0, 0, 1)
        : lean.x >= lean.z ? mat3x2(0, 0, 0, 1, 1, 0) : mat3x2(1, 0, 0, 1, 0, 0);
    site.uv = flatten * place;
    site.across = flatten * across;
    site.up = flatten * up;

    vec2 shape = textureLod(_OldEdges, (place - _OldEdgesMin.xyz) / _OldEdgesSize.xyz, 0.0).rg;
    float exposed = smoothstep(0.55, 0.92, s.openness), corner = nearBoxEdge(place);
    site.edge = saturate(max(smoothstep(0.12, 0.9, shape.r), 0.75 * corner)) * exposed;
    site.hollow = saturate(1.7 * (1.0 - s.openness) + 0.5 * shape.g * (1.0 - shape.r));
    site.fiddly = max(smoothstep(0.35, 0.8, shape.g), 1.0 - smoothstep(0.02, 0.045, _OldWhere.w));
    float bend = (length(dFdx(normal)) + length(dFdy(normal))) / max(length(across) + length(up), 1e-6);
    site.fiddly = max(site.fiddly, (1.0 - smoothstep(0.8, 2.0, bend)) * (1.0 - corner));
    float height = saturate((dot(place, _OldUp.xyz) - _OldBoxC.w) / max(_OldBoxH.w - _OldBoxC.w, 1e-3));
    site.top = smoothstep(-0.35, 0.9, dot(normal, _OldUp.xyz)) * mix(0.65, 1.0, height);
    site.bottom = max(1.0 - smoothstep(0.0, 0.55, height), smoothstep(0.3, 0.9, -dot(normal, _OldUp.xyz)) * 0.7);
    site.screw = 0.0;
    for (int i = 0; i < 4; i++)
        site.screw = max(site.screw, 1.0 - distance(place, _OldSpots[i].xyz) / max(1.5 * _OldSpots[i].w, 1e-4));
    return site;
}

// How much a place invites wear. Without a named place, each kind has its own.
float invites(Site site, int kind, int where)
{
    if (where == 0)
        where = kind == Rust || kind == Chipped ? Edges : kind == Faded || kind == Yellowed ? Top : kind == Water ? Bottom
            : kind == Burnt || kind == Verdigris || kind == Grime ? Inside : 6;
    float there = where == Edges ? max(site.edge, site.screw) : where == Top ? site.top : where == Bottom ? site.bottom
        : where == Screws ? min(1.6 * site.screw, 1.0)
            : where == Inside ? saturate(1.5 * max(site.hollow, site.screw) + 1.1 * smoothstep(0.4, 0.8, site.broad.g))
        : 0.45 + 0.25 * site.top + 0.3 * site.hollow;
    return mix(where == Screws ? 0.0 : 0.16, 1.0, there);
}

void cover(inout Skin skin, vec3 colour, float roughness, float metal, float amount)
{
    skin.s.colour = mix(skin.s.colour, colour, amount);
    skin.s.roughness = mix(skin.s.roughness, roughness, amount);
    skin.s.metal = mix(skin.s.metal, metal, amount);
    skin.s.coat *= 1.0 - amount;
    skin.alpha = mix(skin.alpha, 1.0, amount);
}

vec3 bleached(vec3 colour, float amount)
{
    return mix(colour, mix(colour, vec3(lumaOf(colour)), 0.45) * 0.85 + vec3(0.15, 0.135, 0.105), amount);
}

// A rubbed or scratched place: paler than what is round it, or darker where nothing is paler.
vec3 scuffed(int stuff, vec3 own)
{
    return stuff == LightPlastic ? own * mix(0.8, 0.4, _OldGrubby) : bleached(own, 0.8) + 0.03;
}

// What shows where a chip has come off.
vec3 underneath(int stuff, vec3 own, vec3 primer)
{
    bool isEnamel = stuff == PaintedMetal || (stuff != Wood && stuff != LightPlastic && _Clearcoat > 0.3);
    return isEnamel ? primer * vec3(0.075, 0.05, 0.04) : stuff == Wood ? primer * vec3(0.8, 0.58, 0.32)
        : stuff == LightPlastic ? own * primer * vec3(0.46, 0.34, 0.2) : mix(own, primer * vec3(0.9, 0.84, 0.72), 0.7);
}

void layWear(inout Skin skin, inout float relief, Site site, int stuff, int kind, float amount, int where)
{
    float scale = (kind == Chipped ? 0.85 : 0.5) * _LookOld.z;
    vec4 mark = textureGrad(_LookOldCol, vec3(site.uv * scale, max(kind - 1, 0)), site.across * scale, site.up * scale);
    float patchy = (kind & 1) == 0 ? site.broad.b : site.broad.a, there = invites(site, kind, where);
    // Little wear must still be seen, so the amount rises fast at first.
    float reach = sqrt(amount) * there * (0.45 + 1.1 * patchy), past = mark.a + reach - 1.0;
    float hard = smoothstep(0.0, 0.05, past) * min(amount * 30.0, 1.0), soft = saturate(reach * (0.5 + mark.a));

    if (kind == Rust)
    {
        skin.s.colour *= mix(vec3(1), vec3(0.72, 0.42, 0.2), smoothstep(-0.3, 0.05, past) * min(reach * 2.5, 1.0));
        cover(skin, mark.rgb, 0.92, 0.0, smoothstep(-0.04, 0.1, past) * min(amount * 30.0, 1.0));
        relief += 0.003 * hard * mark.r;
    }
    else if (kind == Chipped)
    {
        // Knocks come in clusters, with long stretches of sound paint between them.
        past += 0.24 * there * (smoothstep(0.25, 0.55, patchy) - 0.85) * (1.0 - amount) - max(reach - 0.3 - 0.45 * amount, 0.0);
        past -= 0.3 * site.fiddly * (1.0 - amount);
        float chip = smoothstep(0.0, 0.035, past) * min(amount * 30.0, 1.0);
        skin.s.colour = bleached(skin.s.colour, smoothstep(-0.07, -0.03, past) * min(reach * 3.0, 1.0));
        cover(skin, underneath(stuff, skin.own, mark.rgb), 0.7, 0.0, chip);
        relief -= 0.002 * chip;
    }
    else if (kind == Faded)    // strongly, it looks dusty
        cover(skin, bleached(bleached(skin.s.colour, 1.0), 0.7) * mark.rgb, 0.8, skin.s.metal, mix(0.3, 0.9, _OldGrubby) * soft);
    else if (kind == Yellowed)
        skin.s.colour *= mix(vec3(1), mark.rgb, mix(0.5, 1.0, _OldGrubby) * soft);
    else if (kind == Scratched)
    {
        float scratch = mark.a * smoothstep(0.1, 0.75, reach) * mix(1.0, 0.45, _Metallic);
        cover(skin, stuff == LightPlastic ? scuffed(stuff, skin.own) : mix(skin.own, mark.rgb, 0.65), 0.6, skin.s.metal * 0.5, scratch);
    }
    else if (kind == Cracked)
    {
        float crack = mark.a * smoothstep(0.36, 0.6, reach);
        cover(skin, stuff == Glass || stuff == DarkPlastic || stuff == Rubber ? vec3(0.6) : skin.own * mark.rgb, 0.9, 0.0, crack);
    }
    else if (kind == Burnt)
    {
        skin.s.colour *= mix(vec3(1), vec3(0.5, 0.27, 0.1), smoothstep(0.1, 0.5, soft));
        cover(skin, mark.rgb, 0.95, 0.0, 0.985 * smoothstep(0.3, 0.85, soft));
    }
    else if (kind == Water)
    {
        float stain = smoothstep(0.1, 0.45, reach);
        skin.s.colour *= mix(vec3(1), vec3(0.72, 0.62, 0.45), stain * smoothstep(0.05, 0.25, mark.a));
        cover(skin, mark.rgb * (lumaOf(skin.own) > 0.5 ? vec3(0.4, 0.28, 0.14) : vec3(1)), 0.9, 0.0, stain * smoothstep(0.35, 1.0, mark.a));
    }
    else if (kind == Verdigris)
    {
        skin.s.colour *= mix(vec3(1), vec3(0.42, 0.4, 0.3), smoothstep(-0.35, 0.0, past) * min(reach * 2.5, 1.0));
        cover(skin, mark.rgb, 0.9, 0.0, smoothstep(-0.08, 0.14, past) * min(amount * 30.0, 1.0));
    }
    else if (kind == Grime)
        cover(skin, mark.rgb * (0.5 + skin.own), 0.6, 0.0, 0.94 * smoothstep(0.1, 0.8, soft));
    else if (kind > Grime)
        cover(skin, mark.rgb * vec3(0.7, 0.64, 0.5), 0.95, 0.0, 0.5 * soft * soft * (1.0 - 0.8 * site.edge));
}

// What every old thing has, whatever else ails it: it has lost its gloss, its rims are rubbed pale, and its corners are brown.
void layPatina(inout Skin skin, Site site, int stuff, float worn, float aged)
{
    vec4 marks = textureGrad(_LookWearTex, site.uv * 0.55, site.across * 0.55, site.up * 0.55);
    float metal = skin.s.metal, handled = smoothstep(0.35, 0.75, site.broad.g), solid = 1.0 - _OldOnly;
    float tired = saturate(aged * (0.75 + 1.3 * site.broad.r));

    vec3 sunned = bleached(skin.s.colour, (0.04 + 0.3 * site.top) * site.broad.r * lumaOf(skin.own) * 2.0);
    vec3 stained = mix(vec3(0.74, 0.7, 0.58), vec3(0.46, 0.39, 0.28), smoothstep(0.3, 0.8, 0.6 * site.broad.a + 0.4 * marks.r));
    sunned *= mix(vec3(0.94, 0.93, 0.9), stained, _OldGrubby);
    vec3 tarnished = skin.s.colour * (stuff == Brass ? vec3(0.38, 0.34, 0.27) : vec3(0.48, 0.41, 0.31));
    tarnished *= 1.25 - 0.7 * smoothstep(0.4, 0.7, marks.r);
    tarnished = mix(skin.s.colour * 0.8, tarnished, _OldGrubby);
    float rubbed = smoothstep(0.5, 0.95, site.edge * (0.2 + 0.7 * site.fine.a + 0.5 * handled));
    skin.s.colour = mix(skin.s.colour, mix(sunned, tarnished, metal), tired * (1.0 - 0.8 * rubbed * metal));
    skin.s.roughness = mix(skin.s.roughness, max(skin.s.roughness, mix(0.66, 0.5, metal) + 0.2 * marks.a), tired * solid);
    skin.s.coat *= 1.0 - tired;

    float hand = saturate(worn * 3.0) * solid, lasting = hand * (1.0 - _OldWashes);
    vec3 pale = scuffed(stuff, skin.own);
    skin.s.colour = mix(skin.s.colour, pale, (stuff == Fabric || stuff == Rubber ? 0.2 : 0.6) * lasting * rubbed * (1.0 - metal));
    float hairs = stuff == Fabric || stuff == Rubber ? 0.0 : marks.g * (0.25 + 0.75 * handled);
    skin.s.colour = mix(skin.s.colour, pale + 0.1 * metal, mix(0.8, 0.4, metal) * lasting * hairs);
    skin.s.colour *= 1.0 - _OldGrubby * hand * 0.45 * smoothstep(0.5, 0.9, marks.b) * (1.0 - handled);

    float gathered = max(site.hollow, 1.1 * site.screw) * (0.45 + 0.6 * site.fine.r + 0.4 * marks.r);
    cover(skin, mix(vec3(0.09, 0.05, 0.025), skin.own * 0.2, 0.3), 0.85, 0.4 * metal,
        0.88 * smoothstep(0.08, 0.85, gathered) * tired * solid * _OldGrubby);
    cover(skin, vec3(0.03, 0.022, 0.018), 0.9, 0.0, _OldBroken * tired * 0.6 * smoothstep(0.45, 0.8, site.broad.b));
}

// left: the share of its wear that this point still has.
void layAge(inout Skin skin, float left)
{
    Site site = siteOf(skin.s);
    float relief = 0.0;
    int stuff = int(_OldClass + 0.5);
    left *= _LookWearAll;
    float years = stuff == 0 ? 0.0 : max(vAge.w, _LookOld.w) * left, on = step(1e-4, _LookOld.x);
    layPatina(skin, site, stuff, vWear.w * left, saturate(1.7 * years * _LookOld.x));
    // A software driver goes on to the end of each round, so the loop asks last: what has one kind of wear has one round.
    int kinds = _OldWear.z > 0.5 && _OldWear.w > 0.0 ? 2 : 1, laid = 0;
    do
    {
        vec3 wear = laid == 0 ? vec3(_OldWear.xy, _OldWhere.x) : vec3(_OldWear.zw, _OldWhere.y);
        layWear(skin, relief, site, stuff, int(wear.x + 0.5), wear.y * years * _LookOldB.x * on, int(wear.z + 0.5));
    } while (++laid < kinds);
    if (_LookOldDebug > 0.5)
        skin.s.colour = rainbow(_OldClass * 0.382) * (0.3 + 0.06 * _OldClass);

    // No real face is quite flat. A slight dome lets the light wander across it when the part turns.
    vec3 fromMiddle = vWear.xyz - _OldEdgesMin.xyz - 0.5 * _OldEdgesSize.xyz;
    float span = max(_OldEdgesSize.x, max(_OldEdgesSize.y, _OldEdgesSize.z));
    skin.slope += 0.38 * site.unit / span * vec2(-dot(fromMiddle, dFdx(vWear.xyz)), -dot(fromMiddle, dFdy(vWear.xyz)));
    skin.slope += site.unit * vec2(dFdx(relief), dFdy(relief));
}
#endif
