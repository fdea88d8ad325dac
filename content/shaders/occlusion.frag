// Darkens where things come close to each other on the screen.
in vec2 uv;
out vec4 result;

uniform sampler2D depthMap;
uniform vec3 eye, forward, right, up;
uniform vec2 nearFar, resolution;
uniform float reach;
uniform mat4 view;

float distanceAt(vec2 u) {
    float z = texture(depthMap, u).r * 2. - 1.;
    return 2. * nearFar.x * nearFar.y / (nearFar.y + nearFar.x - z * (nearFar.y - nearFar.x));
}

vec3 pointAt(vec2 u) {
    return eye + (forward + right * (u.x * 2. - 1.) + up * (u.y * 2. - 1.)) * distanceAt(u);
}

void main() {
    if (distanceAt(uv) > nearFar.y * .95) {
        result = vec4(1);
        return;
    }
    vec2 e = 1. / resolution;
    vec3 p = pointAt(uv), x1 = pointAt(uv + vec2(e.x, 0)) - p, x0 = p - pointAt(uv - vec2(e.x, 0)), y1 = pointAt(uv + vec2(0, e.y)) - p, y0 = p - pointAt(uv - vec2(0, e.y));
    vec3 normal = unitOr(cross(dot(x1, x1) < dot(x0, x0) ? x1 : x0, dot(y1, y1) < dot(y0, y0) ? y1 : y0), -forward);
    if (dot(normal, eye - p) < 0.)
        normal = -normal;
    vec3 a = normalize(cross(abs(normal.y) > .9 ? vec3(1, 0, 0) : vec3(0, 1, 0), normal)), b = cross(normal, a);
    float start = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(.06711056, .00583715)))) * 6.2832, hidden = 0.;
    for (int i = 0; i < 20; i++) {
        float angle = start + float(i) * 2.39996, h = 1. - (float(i) + .5) / 20. * .95, s = sqrt(max(0., 1. - h * h));
        vec3 q = p + normal * reach * .03 + (a * cos(angle) * s + b * sin(angle) * s + normal * h) * reach * mix(.08, 1., fract(float(i) * .618 + start));
        vec4 c = view * vec4(q, 1);
        float gap = dot(q - eye, forward) - distanceAt(c.xy / c.w * .5 + .5);
        if (gap > reach * .02)
            hidden += fadeOut(reach * .6, reach * 2.5, gap);
    }
    result = vec4(clamp((1. - hidden / 20.) * 1.25, 0., 1.));
}
