// From an outline's mask to its line.
#ifdef PASS_OutlineDown
void main()
{
    oColour = at(vec2(0));
}
#endif

#ifdef PASS_OutlineEdge
void main()
{
    vec2 right = at(vec2(1, 0)).rg, left = at(vec2(-1, 0)).rg, above = at(vec2(0, 1)).rg, below = at(vec2(0, -1)).rg;
    vec2 covered = 4.0 - (right + left + above + below);
    float edge = 0.5 * length(vec2(right.r - left.r, above.r - below.r));
    oColour = mix(_Color1, _Color0, saturate(1.5 * covered.g / max(covered.r, 1e-3))) * edge;
}
#endif

#ifdef PASS_Blur
void main()
{
    vec2 stride = _Dir.xy * _Param0 / 2.0;
    oColour = at(vec2(0)) * 0.28 + (at(stride) + at(-stride)) * 0.23 + (at(stride * 2.0) + at(stride * -2.0)) * 0.13;
}
#endif

#ifdef PASS_OutlineOverlay
void main()
{
    vec4 line = (textureLod(_Tex1, vUv, 0.0) + textureLod(_Tex2, vUv, 0.0) * _Param1) * _Param0;
    // The line hides what is under it, or it would turn white on a pale mat.
    float amount = max(line.r, max(line.g, max(line.b, 1e-4))), outside = (at(vec2(0.35)).r + at(vec2(-0.35)).r) / 2.0;
    // Its rim is dark, so that it can be told from brass, too.
    // A black one isn't drawn, and a dark one is as solid as a bright one.
    oColour = vec4(line.rgb * min(1.0, 1.15 / max(line.a, 1e-4)), saturate(2.2 * min(line.a, 4.0 * amount))) * outside * _Color0.a;
}
#endif
