// Brings a tool to the front of the effects, just as the picture showed it before them. Drawn anew, its hard edges would break up those
// that have grown smooth.
#shader "Velmora/ToolBack"
#property texture _Src
#property float _ZWrite = 0
#property float _ZTest = 8

#ifdef VERTEX
void main()
{
    gl_Position = uViewProjection * uModel * vec4(aPosition, 1);
}
#else
void main()
{
    oColour = texelFetch(_Src, ivec2(gl_FragCoord.xy), 0);
}
#endif
