#include noise.glsl
// A sky with air in it: the fog's colour at the horizon, the sky's own overhead, a sun behind dust.
in vec2 uv;
out vec4 result;

uniform vec3 forward, right, up, horizon, zenith, sun, sunColour;
uniform float haze; // how much of the sky drifting veils cover

void main() {
    vec3 d = normalize(forward + right * (uv.x * 2. - 1.) + up * (uv.y * 2. - 1.));
    float height = max(d.y, 0.);
    vec3 colour = mix(horizon, zenith, 1. - exp(-height * 3.2));
    vec2 p = d.xz / (height + .22);
    float veil = smoothstep(.42, .78, clouds(vec3(p * .9, 3.) + .6 * clouds(vec3(p * 1.7, 7.), 3), 5)) * smoothstep(0., .12, d.y);
    colour = mix(colour, horizon * 1.25 + sunColour * .02, veil * haze);
    float near = max(dot(d, sun), 0.);
    colour += sunColour * (pow(near, 900.) * 3. + pow(near, 40.) * .10 + pow(near, 6.) * .03) * smoothstep(-.03, .03, d.y);
    result = vec4(colour, 1);
}
