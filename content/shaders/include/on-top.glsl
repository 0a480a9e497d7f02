// Squeezed into the nearest depths, a tool hides itself as usual, and nothing else hides it.
vec4 onTop(vec4 clip, float on)
{
    return vec4(clip.xy, mix(clip.z, 0.1 * clip.z - 0.9 * clip.w, step(0.5, on)), clip.w);
}
