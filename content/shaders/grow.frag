in vec2 uv;
out vec4 result;

uniform sampler2D source;
uniform vec2 pixel;
uniform float gain;

vec3 tap(float x, float y) { return texture(source, uv + pixel * vec2(x, y)).rgb; }

void main() {
#if QUALITY == 0
    vec3 sum = (tap(.5, .5) + tap(-.5, .5) + tap(.5, -.5) + tap(-.5, -.5)) / 4.;
#else
    vec3 sides = tap(1., 0.) + tap(-1., 0.) + tap(0., 1.) + tap(0., -1.), corners = tap(1., 1.) + tap(-1., 1.) + tap(1., -1.) + tap(-1., -1.);
    vec3 sum = (tap(0., 0.) * 4. + 2. * sides + corners) / 16.;
#endif
    result = vec4(sum * gain, 0);
}
