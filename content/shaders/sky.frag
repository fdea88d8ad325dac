#include noise.glsl
// The painted sky with stars that stay sharp at any size.
in vec2 uv;
out vec4 result;

uniform vec3 forward, right, up, tint;
uniform float starLight;
uniform samplerCube skyMap;

vec3 stars(vec3 d) {
    vec3 a = abs(d), sum = vec3(0);
    vec3 q = a.x > a.y && a.x > a.z ? vec3(d.yz / a.x, sign(d.x)) : a.y > a.z ? vec3(d.xz / a.y, 3. * sign(d.y)) : vec3(d.xy / a.z, 5. * sign(d.z));
    for (int i = 0; i < 3; i++) { // few large, many small
        float cells = i == 0 ? 34. : i == 1 ? 80. : 170., size = i == 0 ? .0016 : i == 1 ? .0010 : .0006;
        vec2 u = q.xy * cells, id = floor(u);
        if (hash2(id + q.z * 131. + float(i) * 57.) < (i == 0 ? .955 : i == 1 ? .90 : .84))
            continue;
        float r = length(fract(u) - .5 - (vec2(hash2(id + 7.), hash2(id + 19.)) - .5) * .7) / cells;
        float light = exp(-r * r / (size * size) * 1.4) * (.06 + pow(hash2(id + 33.), 7.) * 2.6) * (i == 0 ? 1.7 : i == 1 ? .9 : .5);
        sum += light * mix(vec3(1., .78, .55), vec3(.62, .78, 1.), hash2(id + 51.));
    }
    return sum;
}

void main() {
    vec3 d = normalize(forward + right * (uv.x * 2. - 1.) + up * (uv.y * 2. - 1.));
    vec4 painted = texture(skyMap, d);
    result = vec4((painted.rgb + stars(d) * painted.a * painted.a * starLight) * tint, 1);
}
