// A film of dust or grime over a lit surface: blotchy, thicker in corners, and gone first where it was thinnest.

float speck(vec3 cell)
{
    cell = fract(cell * 0.1031);
    cell += dot(cell, cell.zyx + 31.32);
    return fract((cell.x + cell.y) * cell.z);
}

float blotch(vec3 place)
{
    vec3 cell = floor(place), t = smoothstep(0.0, 1.0, fract(place));
    vec4 near = vec4(speck(cell), speck(cell + vec3(1, 0, 0)), speck(cell + vec3(0, 1, 0)), speck(cell + vec3(1, 1, 0)));
    vec4 far = vec4(speck(cell + vec3(0, 0, 1)), speck(cell + vec3(1, 0, 1)), speck(cell + vec3(0, 1, 1)), speck(cell + 1.0));
    vec4 level = mix(near, far, t.z);
    return mix(mix(level.x, level.y, t.x), mix(level.z, level.w, t.x), t.y);
}

// The place is in sizes of the part; the film's alpha is how much of it is left.
void layFilm(inout Surface surface, vec3 place, vec4 film)
{
    float broad = 0.6 * blotch(place * 4.0) + 0.27 * blotch(place * 11.0) + 0.13 * blotch(place * 29.0);
    float grain = blotch(place * 130.0);
    float thickness = broad + 0.06 * grain + 0.25 * (1.0 - surface.openness);
    float edge = mix(0.95, 0.05, film.a);
    float there = smoothstep(edge, edge + 0.08, thickness) * smoothstep(0.0, 0.1, film.a);
    float hides = there * mix(0.72, 0.97, smoothstep(0.25, 0.6, thickness));

    vec3 colour = film.rgb * mix(0.8, 1.12, 0.5 * broad + 0.5 * grain) * surface.openness;
    surface.colour = mix(surface.colour, colour, hides);
    surface.roughness = mix(surface.roughness, 0.95, there);
    surface.metal *= 1.0 - 0.85 * there;
    surface.coat *= 1.0 - there;
}
