#include noise.glsl
#include light.glsl
// The key lamp's light in the air, with the shadows that stand in it.
in vec2 uv;
out vec4 result;

uniform sampler2D depthMap;
uniform vec3 eye, forward, right, up;
uniform vec2 nearFar;
uniform float strength;

void main() {
    float z = texture(depthMap, uv).r * 2. - 1.;
    float far = min(2. * nearFar.x * nearFar.y / (nearFar.y + nearFar.x - z * (nearFar.y - nearFar.x)), 24.), start = grain(gl_FragCoord.xy);
    vec3 d = forward + right * (uv.x * 2. - 1.) + up * (uv.y * 2. - 1.), sum = vec3(0);
    for (int i = 0; i < 40; i++) {
        vec3 p = eye + d * (float(i) + start) / 40. * far, towards;
        float reach = keyReach(p, towards);
        if (reach <= 0.)
            continue;
        float dust = textureLod(noiseMap, p.xy * .06 + p.z * .05, 0.).r * .8 + .5;
        sum += keyColour * reach * hardShadow(p) * dust * (.6 + .8 * pow(max(dot(towards, normalize(d)), 0.), 2.));
    }
    result = vec4(sum * strength * far * length(d) / 40., 0);
}
