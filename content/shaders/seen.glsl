// Leaves no trace, for asking whether a thing would be seen.
#shader "Hidden/Seen"
#pass Forward _Cull=0 _ZWrite=0 _ColorMask=0

#ifdef VERTEX
void main()
{
    gl_Position = uViewProjection * (uModel * vec4(aPosition, 1));
}
#else
void main()
{
    oColour = vec4(0);
}
#endif
