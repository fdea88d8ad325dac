// Halves a picture; the first time it keeps mainly what shines.
in vec2 uv;
out vec4 result;

uniform sampler2D source;
uniform vec2 pixel;
uniform bool first;

vec3 tap(float x, float y) {
    vec3 c = texture(source, uv + pixel * vec2(x, y)).rgb;
    return first ? clamp(withoutNaN(c), 0., 24.) : c;
}

void main() {
    vec3 inner = tap(-1., -1.) + tap(1., -1.) + tap(-1., 1.) + tap(1., 1.);
#if QUALITY == 0
    vec3 c = inner / 4.;
#else
    vec3 corners = tap(-2., -2.) + tap(2., -2.) + tap(-2., 2.) + tap(2., 2.);
    vec3 sides = tap(0., -2.) + tap(0., 2.) + tap(-2., 0.) + tap(2., 0.);
    vec3 c = inner * .125 + corners * .03125 + sides * .0625 + tap(0., 0.) * .125;
#endif
    if (first)
        c *= smoothstep(.35, 1.6, max(c.r, max(c.g, c.b))) * .9 + .1;
    result = vec4(c, 0);
}
