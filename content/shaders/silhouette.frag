// How much of a unit is hidden. Red: the unit is here, green: something stands before it, blue: that is a unit that must stay
// visible itself.
out vec4 result;

uniform sampler2D depthMap;
uniform vec2 nearFar;

float metres(float depth) {
    return 2. * nearFar.x * nearFar.y / (nearFar.y + nearFar.x - (depth * 2. - 1.) * (nearFar.y - nearFar.x));
}

void main() {
    float behind = metres(gl_FragCoord.z) - metres(texelFetch(depthMap, ivec2(gl_FragCoord.xy), 0).r);
    result = vec4(1, smoothstep(.12, .3, behind), 1, 1); // feet sink into the ground a little
}
