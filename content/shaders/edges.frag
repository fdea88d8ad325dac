in vec2 uv;
out vec4 result;

uniform sampler2D source;
uniform vec2 pixel;
uniform bool flip;

float light(vec2 u) { return dot(texture(source, u).rgb, vec3(.299, .587, .114)); }

#if QUALITY == 0
// Smooths stairs: blurs along the edge that the four corners of a pixel show, unless that would reach over another edge.
void main() {
    vec2 at = flip ? vec2(uv.x, 1. - uv.y) : uv;
    vec4 own = texture(source, at);
    float m = dot(own.rgb, vec3(.299, .587, .114));
    float nw = light(at + pixel * vec2(-.5, .5)), ne = light(at + pixel * .5), sw = light(at - pixel * .5), se = light(at + pixel * vec2(.5, -.5));
    float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
    vec2 along = vec2(sw + se - nw - ne, nw + sw - ne - se);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + max((nw + ne + sw + se) * .03125, 1. / 128.)), -8., 8.) * pixel;
    vec4 near = .5 * (texture(source, at - along / 6.) + texture(source, at + along / 6.));
    vec4 wide = near * .5 + .25 * (texture(source, at - along * .5) + texture(source, at + along * .5));
    float reached = dot(wide.rgb, vec3(.299, .587, .114));
    result = high - low < max(.035, high * .09) ? own : reached < low || reached > high ? near : wide;
}
#else
// Smooths stairs: finds the edge through a pixel, walks to both of its ends, and moves the pixel across it by as much
// as the true edge would cover.
void main() {
    vec2 at = flip ? vec2(uv.x, 1. - uv.y) : uv;
    result = texture(source, at);
    float m = dot(result.rgb, vec3(.299, .587, .114));
    float n = light(at + pixel * vec2(0, 1)), s = light(at - pixel * vec2(0, 1)), e = light(at + pixel * vec2(1, 0)), w = light(at - pixel * vec2(1, 0));
    float low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w))), range = high - low;
    if (range < max(.035, high * .09))
        return;
    float ne = light(at + pixel), sw = light(at - pixel), nw = light(at + pixel * vec2(-1, 1)), se = light(at + pixel * vec2(1, -1));

    // Single pixels that stand out are drawn towards their neighbours.
    float average = (2. * (n + s + e + w) + ne + sw + nw + se) / 12., lone = smoothstep(0., 1., clamp(abs(average - m) / range, 0., 1.));
    lone = lone * lone * .65;

    bool level = 2. * abs(n + s - 2. * m) + abs(ne + se - 2. * e) + abs(nw + sw - 2. * w) >= 2. * abs(e + w - 2. * m) + abs(ne + nw - 2. * n) + abs(se + sw - 2. * s);
    vec2 along = level ? vec2(pixel.x, 0) : vec2(0, pixel.y), across = level ? vec2(0, pixel.y) : vec2(pixel.x, 0);
    float above = level ? n : e, below = level ? s : w;
    float steep = max(abs(above - m), abs(below - m));
    bool up = abs(above - m) >= abs(below - m);
    if (!up)
        across = -across;
    float edge = ((up ? above : below) + m) * .5;

    const float strides[8] = float[](1., 1., 1.5, 2., 2., 3., 4., 8.);
    vec2 start = at + across * .5;
    float lengths[2] = float[](0., 0.), ends[2] = float[](0., 0.);
    for (int side = 0; side < 2; side++) {
        for (int i = 0; i < 8; i++) {
            lengths[side] += strides[i];
            ends[side] = light(start + along * (side == 0 ? lengths[0] : -lengths[1])) - edge;
            if (abs(ends[side]) >= steep * .25)
                break;
        }
    }
    int near = lengths[0] <= lengths[1] ? 0 : 1;
    bool covers = (ends[near] >= 0.) != (m - edge >= 0.);
    float shift = max(covers ? .5 - lengths[near] / (lengths[0] + lengths[1]) : 0., lone);
    result = texture(source, at + across * shift);
}
#endif
