// The room round the scene. Its picture is a disc with straight up in the middle, one slice for each roughness.
uniform vec3 uRoomAbove, uRoomLevel, uRoomBelow;

const float RoomSlices = 8.0;
const float RoomDisc = 0.49;

// The sunlit wall behind the viewer, which keeps the sides that face the camera out of the dark.
const vec3 ToBounce = vec3(-0.33, 0.25, 0.91);
const vec3 Bounce = vec3(0.42, 0.35, 0.27);

vec2 placeInRoomPicture(vec3 direction)
{
    return 0.5 + RoomDisc * direction.xz * inversesqrt(2.0 * max(1.0 + direction.y, 1e-4));
}

vec3 directionInRoomPicture(vec2 place)
{
    vec2 onDisc = (place - 0.5) / RoomDisc;
    float squared = min(dot(onDisc, onDisc), 1.0);
    return vec3(onDisc * 2.0 * sqrt(1.0 - squared), 1.0 - 2.0 * squared).xzy;
}

// What a matt surface gathers from it.
vec3 roomLightOn(vec3 normal)
{
    vec3 ahead = mix(uRoomBelow, uRoomAbove, smoothstep(-0.7, 1.0, normal.y));
    vec3 bounced = Bounce * smoothstep(-0.3, 1.0, dot(normal, ToBounce));
    return mix(ahead, uRoomLevel, 0.4 - 0.22 * normal.y * normal.y) + bounced;
}
