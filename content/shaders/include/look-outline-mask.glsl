// Into a white target, of which the least value stays: red goes where the thing is, green too where it is in view. _Src is the
// scene's depth, which may be finer. _TexSize is the target's.
#ifdef VERTEX
void main()
{
    gl_Position = uViewProjection * (uModel * vec4(aPosition, 1));
}
#else
float distanceAt(float depth)
{
    return uProjection[3][2] / (depth * 2.0 - 1.0 - uProjection[2][2]);
}

void main()
{
    const float Slack = 0.08;
    vec2 there = gl_FragCoord.xy * _TexSize.zw * vec2(textureSize(_Src, 0));
    float away = distanceAt(gl_FragCoord.z), behind = away - distanceAt(texelFetch(_Src, ivec2(there), 0).r);
    // The depth may have been taken up to a pixel aside, where a steep side is nearer.
    oColour = vec4(0, step(Slack + fwidth(away), behind), 1, 1);
}
#endif
