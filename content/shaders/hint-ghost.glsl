// A pale copy of a part in its seat. It is drawn twice, first into the depth alone, so that only its nearest skin shows.
#shader "Velmora/HintGhost"
#queue 3001
#property colour _Color = 0.93 0.97 1 1
#property float _Pulse = 1
#property float _SrcBlend = 5
#property float _DstBlend = 10
#property float _ZWrite = 0
#property float _ColorMask = 15
#property float _OffsetFactor = -1
#property float _OffsetUnits = -2

varying vec3 vNormal;
varying vec3 vToEye;

#ifdef VERTEX
void main()
{
    vec4 place = uModel * vec4(aPosition, 1);
    vNormal = mat3(uModel) * aNormal;
    vToEye = uCameraPosition.xyz - place.xyz;
    gl_Position = uViewProjection * place;
}
#else
void main()
{
    // Cool where it faces the eye and bright at its edges: so it reads on a white device and on a dark one.
    float edge = 1.0 - abs(dot(vNormal, vToEye)) / max(length(vNormal) * length(vToEye), 1e-6);
    vec3 colour = _Color.rgb * mix(vec3(0.5, 0.78, 1.0), vec3(1.35), edge);
    oColour = vec4(colour, _Color.a * min(1.0, mix(0.26, 0.55, _Pulse) + 0.6 * edge * edge));
}
#endif
