// Straight up to 0.6, then a long shoulder that reaches white at 5.5.
vec3 shoulder(vec3 light)
{
    vec3 over = max(light - 0.6, 0.0) / 0.4;
    return min(light, 0.6) + 0.4 * min(over * (1.0 + over / 150.0) / (1.0 + over), 1.0);
}

// From any light to 0..1. Part of it keeps the hue, so that bright orange leans to yellow and never to pink.
vec3 tone(vec3 light)
{
    float brightest = max(light.r, max(light.g, max(light.b, 1e-5)));
    return mix(shoulder(light), light / brightest * shoulder(vec3(brightest)), 0.35);
}
