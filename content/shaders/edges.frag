// Smooths along edges of brightness, in one pass.
in vec2 uv;
out vec4 result;

uniform sampler2D source;
uniform vec2 pixel;
uniform bool smoothing, flip;

float light(vec2 u) { return dot(texture(source, u).rgb, vec3(.299, .587, .114)); }

void main() {
    vec2 at = flip ? vec2(uv.x, 1. - uv.y) : uv;
    vec4 middle = texture(source, at);
    if (!smoothing) {
        result = middle;
        return;
    }
    float m = dot(middle.rgb, vec3(.299, .587, .114));
    float a = light(at + pixel * vec2(-1, -1)), b = light(at + pixel * vec2(1, -1)), c = light(at + pixel * vec2(-1, 1)), d = light(at + pixel * vec2(1, 1));
    float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
    if (high - low < max(.04, high * .10)) {
        result = middle;
        return;
    }
    vec2 way = vec2(-((a + b) - (c + d)), (a + c) - (b + d));
    way = clamp(way / (min(abs(way.x), abs(way.y)) + max((a + b + c + d) * .03, 1. / 128.)), -8., 8.) * pixel;
    vec4 near = .5 * (texture(source, at + way * (1. / 3. - .5)) + texture(source, at + way * (2. / 3. - .5)));
    vec4 wide = near * .5 + .25 * (texture(source, at - way * .5) + texture(source, at + way * .5));
    float w = dot(wide.rgb, vec3(.299, .587, .114));
    result = w < low || w > high ? near : wide;
}
