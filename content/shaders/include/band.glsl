// How far a place lies along the way of a band of light. With a negative width the band is a ring, which spreads over the picture
// from the point at which the camera sees "way".
float alongBand(vec3 place, vec3 way, float width)
{
    if (width >= 0.0)
        return dot(place, way);
    vec3 seen = (uView * vec4(place, 1)).xyz;
    return distance(seen.xy / seen.z, way.xy);
}
