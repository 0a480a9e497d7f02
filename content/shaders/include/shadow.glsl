// Soft shadows from the depth maps of sun and lamp, which lie side by side in one texture.
uniform sampler2D uShadowMaps;
uniform vec4 uShadowMaps_Size;
uniform mat4 uSunToMap, uLampToMap;
uniform vec4 uSunMap, uLampMap;    // x: texel width (lamp: one unit away; 0: no shadows), y: the light's size, zw: depth to distance
uniform vec3 uToSun;

// How often the maps are asked: x for what casts a shadow, y for its edge. As constants they would unroll the loops, and a software
// driver would then run all of them for pixels that need none.
uniform vec2 uShadowTaps;

// Steps of this angle, further out each time, cover a disc evenly.
const mat2 GoldenTurn = mat2(-0.737369, 0.675490, -0.675490, -0.737369);

float litAt(vec4 place)
{
    vec3 inMap = place.xyz / place.w;
    vec2 texel = inMap.xy * uShadowMaps_Size.xy - 0.5;
    vec4 lit = step(inMap.z, textureGather(uShadowMaps, (floor(texel) + 1.0) * uShadowMaps_Size.zw));
    vec2 pairs = mix(lit.wx, lit.zy, fract(texel.x));
    return mix(pairs.x, pairs.y, fract(texel.y));
}

// A disc round a point of a surface, in a map's coordinates. It lies in the surface, so that the surface doesn't shade itself, and
// its rim is lifted towards the light, so that a gently hollow one doesn't either.
struct Disc { vec4 centre, across, along, lift; };

Disc discAt(mat4 toMap, vec3 position, vec3 normal, vec3 toLight, float texel, float turn)
{
    vec3 side = normalize(cross(toLight, abs(toLight.y) < 0.95 ? vec3(0, 1, 0) : vec3(1, 0, 0)));
    vec3 across = side * cos(turn) + cross(toLight, side) * sin(turn);
    vec3 along = cross(toLight, across);
    float facing = max(dot(normal, toLight), 0.25);
    return Disc(
        toMap * vec4(position + (normal * 1.4 + toLight * 0.8) * texel, 1),
        toMap * vec4(across - toLight * dot(normal, across) / facing, 0),
        toMap * vec4(along - toLight * dot(normal, along) / facing, 0),
        toMap * vec4(toLight * 0.4, 0));
}

vec4 pointOf(Disc disc, vec2 direction, float radius)
{
    return disc.centre + (disc.across * direction.x + disc.along * direction.y + disc.lift) * radius;
}

// x: the mean depth of what lies between the disc and the light, y: the share of the disc that it covers.
vec2 findBlockers(Disc disc, float radius)
{
    vec2 sum = vec2(0), direction = vec2(1, 0);
    for (float i = 0.0; i < uShadowTaps.x; i++, direction *= GoldenTurn)
    {
        vec4 place = pointOf(disc, direction, radius * sqrt(i / (uShadowTaps.x - 0.5)));
        vec4 depths = textureGather(uShadowMaps, place.xy / place.w);
        vec4 blocks = step(depths, vec4(place.z / place.w));
        sum += vec2(dot(depths, blocks), dot(blocks, vec4(1)));
    }
    return vec2(sum.x / max(sum.y, 1.0), sum.y / (4.0 * uShadowTaps.x));
}

float litShare(Disc disc, float radius)
{
    float lit = 0.0;
    vec2 direction = vec2(1, 0);
    for (float i = 0.5; i < uShadowTaps.y; i++, direction *= GoldenTurn)
        lit += litAt(pointOf(disc, direction, radius * sqrt(i / uShadowTaps.y)));
    return lit / uShadowTaps.y;
}

// How much of a light round the sun reaches a point; size is the light's radius over its distance.
float sunShadow(vec3 position, vec3 normal, float size, float turn)
{
    const float FarthestBlocker = 3.5;
    if (uSunMap.x == 0.0)
        return 1.0;
    Disc disc = discAt(uSunToMap, position, normal, uToSun, uSunMap.x, turn);
    // The sun's map is the square at the left of the texture. Shadows fade out before its rim.
    vec3 fromMiddle = abs(disc.centre.xyz * vec3(uShadowMaps_Size.x * uShadowMaps_Size.w, 1, 1) * 2.0 - 1.0);
    float outside = smoothstep(0.88, 0.95, max(fromMiddle.x, max(fromMiddle.y, fromMiddle.z)));
    if (outside == 1.0)
        return 1.0;
    float widest = max(size * FarthestBlocker, uSunMap.x);
    vec2 blockers = findBlockers(disc, widest);
    if (blockers.y == 0.0 || blockers.y > 0.999)
        return max(1.0 - blockers.y, outside);
    return max(litShare(disc, clamp((disc.centre.z - blockers.x) * uSunMap.z * size, uSunMap.x, widest)), outside);
}

float lampShadow(vec3 position, vec3 normal, vec3 toLamp, float distance, float turn)
{
    if (uLampMap.x == 0.0)
        return 1.0;
    float texel = uLampMap.x * distance;
    Disc disc = discAt(uLampToMap, position, normal, toLamp, texel, turn);
    float widest = max(uLampMap.y * 0.6, texel);
    vec2 blockers = findBlockers(disc, widest);
    if (blockers.y == 0.0 || blockers.y > 0.999)
        return 1.0 - blockers.y;
    float toBlockers = uLampMap.w / (blockers.x - uLampMap.z);
    return litShare(disc, clamp((disc.centre.w / toBlockers - 1.0) * uLampMap.y, texel, widest));
}
