// For a scene with one sample a pixel. at() gives the source so many of its texels away, and _TexSize its size.
float brightnessOf(vec4 light)
{
    float brightness = max(dot(light.rgb, vec3(0.3, 0.55, 0.15)), 0.0);
    return sqrt(brightness / (1.0 + brightness));
}

// Where the four corners of a pixel show an edge, it is blended with its neighbours along that edge. Of a scene that is finer than the
// picture, the corners are part of the pixel, too: its middle alone would make dashes of thin bright rims.
vec4 smoothed(vec4 here)
{
    vec4 upperLeft = at(vec2(-0.5, 0.5)), upperRight = at(vec2(0.5)), lowerLeft = at(vec2(-0.5)), lowerRight = at(vec2(0.5, -0.5));
    here = mix(here, (upperLeft + upperRight + lowerLeft + lowerRight) / 4.0, saturate(1.7 * (_TexSize.x / uViewportRect.z - 1.0)));
    vec4 corners = vec4(brightnessOf(upperLeft), brightnessOf(upperRight), brightnessOf(lowerLeft), brightnessOf(lowerRight));
    vec2 along = vec2(corners.x + corners.y - corners.z - corners.w, corners.x + corners.z - corners.y - corners.w);
    float steepness = length(along);
    along *= min(0.35 / max(min(abs(along.x), abs(along.y)), 1e-4), 1.1 / max(steepness, 1e-4));
    vec4 blended = here * 0.2 + (at(along) + at(-along)) * 0.4;
    return mix(here, blended, smoothstep(0.03, 0.1, steepness));
}
