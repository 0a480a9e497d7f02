// Draws one slice of the room's picture: the room, and in alpha the window's sky, as a surface of one roughness mirrors them.
#shader "Hidden/Reflections"
#property float _Slice
#property vector _ToWindow
#include "include/viewport.glsl"
#include "include/room.glsl"

#ifdef FRAGMENT
// A soft-edged rectangle on the sky; its size is given one unit away.
float panel(vec3 direction, vec3 middle, vec2 halfSize, float soft)
{
    vec3 side = normalize(cross(middle, vec3(0, 0, 1)));
    vec2 place = vec2(dot(direction, side), dot(direction, cross(middle, side))) / max(dot(direction, middle), 1e-3);
    vec2 inside = smoothstep(-soft, soft, halfSize - abs(place));
    return inside.x * inside.y;
}

// Pale panels on the ceiling and behind the viewer give metal something to mirror, so that it glows instead of turning brown.
vec3 room(vec3 direction)
{
    vec3 walls = mix(uRoomLevel, uRoomAbove * 0.72, smoothstep(0.35, 1.0, direction.y));
    walls += uRoomLevel * 1.6 * smoothstep(0.3, 0.9, -direction.x) + Bounce * 1.3 * smoothstep(0.72, 0.95, dot(direction, ToBounce));
    float panels = 0.8 * panel(direction, normalize(vec3(0.05, 1, -0.12)), vec2(0.36, 0.17), 0.08)
        + 2.4 * panel(direction, normalize(vec3(-14, 22, 10)), vec2(0.19), 0.05)
        + 1.5 * panel(direction, normalize(vec3(0.7, 0.8, 0.7)), vec2(0.1, 0.45), 0.06);
    return mix(uRoomBelow * 1.7, walls, smoothstep(-0.2, 0.0, direction.y)) + panels * vec3(1.0, 0.9, 0.76);
}

vec3 blurredRoom(vec3 ahead, float width)
{
    const int Rays = 48;
    vec3 side = normalize(cross(ahead, vec3(0.01, 0.02, 1))), up = cross(ahead, side);
    vec4 sum = vec4(0);
    for (int i = 0; i < Rays; i++)
    {
        float share = (float(i) + 0.5) / float(Rays), angle = float(i) * 2.39996;
        float squaredCosine = (1.0 - share) / (1.0 + (width * width - 1.0) * share);
        vec3 facet = ahead * sqrt(squaredCosine) + (side * cos(angle) + up * sin(angle)) * sqrt(max(1.0 - squaredCosine, 0.0));
        vec3 direction = reflect(-ahead, facet);
        sum += vec4(room(direction), 1) * max(dot(direction, ahead), 0.0);
    }
    return sum.rgb / sum.a;
}

// The window is too small and bright for rays to find evenly: its points are summed instead.
float blurredWindow(vec3 ahead, float width)
{
    const int Across = 5;
    const float Side = 0.25;
    vec3 side = normalize(cross(_ToWindow.xyz, vec3(0.001, 1, 0))), up = cross(_ToWindow.xyz, side);
    width = max(width, 0.022);
    float sum = 0.0;
    for (int i = 0; i < Across * Across; i++)
    {
        vec2 place = ((vec2(i % Across, i / Across) + 0.5) / float(Across) - 0.5) * Side;
        float cosine = dot(ahead, normalize(_ToWindow.xyz + side * place.x + up * place.y));
        float slope = (0.5 + 0.5 * cosine) * (width * width - 1.0) + 1.0;
        sum += width * width / (4.0 * slope * slope) * max(cosine, 0.0);
    }
    return sum / float(Across * Across);
}

void main()
{
    float roughness = _Slice / (RoomSlices - 1.0);
    vec3 ahead = directionInRoomPicture(vUv);
    oColour = vec4(blurredRoom(ahead, roughness * roughness), blurredWindow(ahead, roughness * roughness));
}
#endif
