// The page round the stage: a pegboard in the half dark, which the bench lights a little.
#shader "Hidden/Velmora/PageBackdrop"
#property vector _PageSize
#property vector _StageRect    // in pixels from the bottom left
#property float _TopDown
#include "include/viewport.glsl"

#ifdef FRAGMENT
#include "include/colour.glsl"

void main()
{
    vec2 pixel = vec2(vUv.x, mix(vUv.y, 1.0 - vUv.y, _TopDown)) * _PageSize.xy;
    vec2 fromMiddle = pixel - _StageRect.xy - _StageRect.zw / 2.0, beyond = abs(fromMiddle) - _StageRect.zw / 2.0;
    if (max(beyond.x, beyond.y) < 0.0)
        discard;

    // In the stage's units.
    float unit = _StageRect.w / 844.0, away = length(max(beyond, 0.0)) / unit;
    vec2 inCell = (fract(fromMiddle / unit / 44.0) - 0.5) * 44.0;
    float hole = saturate((3.6 - length(inCell)) * unit), lip = saturate((3.9 - length(inCell - vec2(0.7, -1))) * unit);
    vec3 board = mix(vec3(0.018, 0.011, 0.007), vec3(0.072, 0.041, 0.021), exp(-away / 330.0) * mix(0.7, 1.0, pixel.y / _PageSize.y));
    board *= mix(1.0 + 0.45 * lip, 0.35, hole) * (1.0 - 0.65 * exp(-away / 14.0));
    oColour = vec4(board * (0.96 + 0.08 * pixelNoise()), 1);
}
#endif
