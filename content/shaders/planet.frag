#include noise.glsl
#include planet.glsl
// A planet that stands in the scene.
in vec3 vPosition;
out vec4 result;

uniform sampler2D depthMap;
uniform vec2 nearFar, resolution;
uniform vec3 eye, forward, centre, sun;
uniform float radius, turn;
uniform vec4 planetSettings; // radius, light, scale, seed
uniform vec3 planetSea, planetLand, planetPeak, planetWeather;

void main() {
    vec3 d = normalize(vPosition - eye), from = eye - centre;
    float z = texture(depthMap, gl_FragCoord.xy / resolution).r * 2. - 1.;
    float wall = 2. * nearFar.x * nearFar.y / (nearFar.y + nearFar.x - z * (nearFar.y - nearFar.x));
    float nearest = -dot(from, d), inside = radius * radius - dot(from, from) + nearest * nearest;
    vec4 p = vec4(0, 0, 0, 1);
    // Unless something stands before its surface. With a "discard" here Mesa would compile for 20 seconds.
    if (wall >= (nearest - sqrt(max(inside, 0.))) * dot(d, forward))
        p = planetAlong(from, d, PlanetSettings(radius, planetSettings.y, planetSettings.z, planetSettings.w, sun,
            planetSea, planetLand, planetPeak, planetWeather.x, planetWeather.y, planetWeather.z, turn));
    result = vec4(p.rgb, 1. - p.a);
}
