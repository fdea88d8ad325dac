// Blurs along one axis without running over edges.
in vec2 uv;
out vec4 result;

uniform sampler2D source, depthMap;
uniform vec2 stride, nearFar;
uniform float tolerance; // the share of the distance from which a step is an edge

float distanceAt(vec2 u) {
    float z = texture(depthMap, u).r * 2. - 1.;
    return 2. * nearFar.x * nearFar.y / (nearFar.y + nearFar.x - z * (nearFar.y - nearFar.x));
}

void main() {
    float here = distanceAt(uv), weights = 0.;
    vec4 sum = vec4(0);
    for (int i = -3; i <= 3; i++) {
        vec2 u = uv + stride * float(i);
        float weight = exp(-float(i * i) * .12) * max(.02, 1. - abs(distanceAt(u) - here) / (tolerance * here));
        sum += texture(source, u) * weight;
        weights += weight;
    }
    result = sum / weights;
}
