// Into a white target, of which the least value stays: red goes where the thing is, green too where it is in view. _Src is the
// scene's depth.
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
    float behind = distanceAt(gl_FragCoord.z) - distanceAt(texelFetch(_Src, ivec2(gl_FragCoord.xy), 0).r);
    oColour = vec4(0, step(Slack, behind), 1, 1);
}
#endif
