// Stands before every .frag file: forms of built-in functions that are defined for all values.

// 1 up to `near`, 0 from `far` on. smoothstep is undefined with its edges the other way round.
float fadeOut(float near, float far, float x) {
    return 1. - smoothstep(near, far, x);
}

// pow is undefined below 0, where rounding can push a value.
float raised(float x, float power) {
    return pow(max(x, 0.), power);
}

// normalize is undefined for a vector of no length.
vec3 unitOr(vec3 v, vec3 otherwise) {
    float square = dot(v, v);
    return square > 1e-36 ? v * inversesqrt(square) : otherwise;
}

// One pixel that is no number would spread over the whole picture as bloom. A comparison with it is always false.
vec3 withoutNaN(vec3 c) {
    return c.r + c.g + c.b > -1e30 && !any(isnan(c)) ? c : vec3(0);
}
