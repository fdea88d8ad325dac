#include noise.glsl
// Paints one face of the sky, once. Alpha keeps how bright stars may be there, as its root.
in vec2 uv;
out vec4 result;

uniform vec3 faceForward, faceRight, faceUp;
uniform float nebula;

void main() {
    vec3 d = normalize(faceForward + faceRight * (uv.x * 2. - 1.) + faceUp * (uv.y * 2. - 1.));
    vec3 w = d * 2.1 + vec3(3.1, 1.7, .4);
    float across = dot(d, normalize(vec3(.35, .8, -.25))) * 2.2, band = exp(-across * across);
    float mist = smoothstep(.42, .85, clouds(w + 1.3 * clouds(w * 1.4, 4), 5)) * (.35 + band), dust = smoothstep(.35, .7, clouds(w * 2.3 + 5., 5));
    vec3 tone = mix(vec3(.012, .030, .060), vec3(.060, .022, .045), smoothstep(.5, .75, clouds(w * .8 + 9., 3)));
    vec3 colour = vec3(.0012, .0022, .0050) + mist * tone * mix(1., .35, dust) * nebula * 2.2;
    result = vec4(colour, sqrt((.55 + .9 * band) * mix(1., .55, dust * band)));
}
