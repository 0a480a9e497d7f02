// What a software driver notes of each pixel before it is lit; engine/graphics/scene/Survey.cs tells why.
#ifndef PASS_SurveyLit
#define pictureAt texture
#endif
#ifdef PASS_Survey
#ifdef FRAGMENT
layout(location = 1) out vec4 oPictures;
layout(location = 2) out vec4 oOwnPlace;
layout(location = 3) out vec4 oFacing;

float joined(vec2 shares)
{
    return uintBitsToFloat(packUnorm2x16(shares));
}

void note()
{
    // As seen from the front; the other pass turns it back.
    vec3 normal = (gl_FrontFacing ? 0.5 : -0.5) * vNormal * inversesqrt(max(dot(vNormal, vNormal), 1e-12)) + 0.5;
    vec3 own = vAge.xyz * 0.5 + 0.5;
    float step = max(length(dFdx(vUv.xy)), length(dFdy(vUv.xy)));
    oColour = vec4(vPosition, uintBitsToFloat(packUnorm4x8(vColour)));
    oPictures = vUv;
    oOwnPlace = vec4(vWear.xyz, joined(vec2(vWear.w, vAge.w)));
    oFacing = vec4(joined(normal.xy), joined(vec2(normal.z, own.x)), joined(own.yz), joined(vec2(vGroup / 2.0, -log2(step + 1e-9) / 32.0)));
}
#endif
#elif defined(PASS_SurveyLit)
#define _LOOK_PLANAR_SHADOW    // no other tier has a survey
#ifdef VERTEX
flat out mat4 vToMesh;

void main()
{
    vToMesh = inverse(uModel);
    gl_Position = vec4(aPosition.xy, 0, 1);
}
#else
flat in mat4 vToMesh;
uniform sampler2DArray uSurvey;
uniform float uPictureStep;    // a part of a pixel where several frames make one picture, whose small print then stays crisp
vec4 vUv, vColour, vWear, vAge;
vec3 vNormal, vPosition, vMeshPosition;
float vGroup, vStep;    // vStep: how far the pictures move from pixel to pixel

vec2 parted(float shares)
{
    return unpackUnorm2x16(floatBitsToUint(shares));
}

void recall()
{
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    vec4 place = texelFetch(uSurvey, ivec3(pixel, 0), 0), own = texelFetch(uSurvey, ivec3(pixel, 2), 0);
    vec4 facing = texelFetch(uSurvey, ivec3(pixel, 3), 0);
    vec2 mixed = parted(facing.y), last = parted(facing.w);
    vPosition = place.xyz;
    vMeshPosition = (vToMesh * vec4(place.xyz, 1)).xyz;
    vColour = unpackUnorm4x8(floatBitsToUint(place.w));
    vUv = texelFetch(uSurvey, ivec3(pixel, 1), 0);
    vNormal = vec3(parted(facing.x), mixed.x) * 2.0 - 1.0;
    vNormal = gl_FrontFacing ? vNormal : -vNormal;
    vWear = vec4(own.xyz, parted(own.w).x);
    vAge = vec4(vec3(mixed.y, parted(facing.z)) * 2.0 - 1.0, parted(own.w).y);
    vGroup = last.x * 2.0;
    vStep = exp2(-32.0 * last.y) * uPictureStep;
}

// The next pixel may lie on another face, and the driver would take far too small a mip.
vec4 pictureAt(sampler2D picture, vec2 place)
{
    return textureGrad(picture, place, vec2(vStep, 0), vec2(0, vStep));
}
#endif
#endif
