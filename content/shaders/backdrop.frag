#include noise.glsl
#include planet.glsl
// Lays a planet over one face of the painted sky. Alpha is how much of the sky it hides.
in vec2 uv;
out vec4 result;

uniform vec3 faceForward, faceRight, faceUp, planetAt, sun;
uniform vec4 planetSettings; // radius, light, scale, seed
uniform vec3 planetSea, planetLand, planetPeak, planetWeather; // weather: water, cloud, fire

void main() {
    vec3 d = normalize(faceForward + faceRight * (uv.x * 2. - 1.) + faceUp * (uv.y * 2. - 1.));
    vec4 p = planetAlong(-planetAt, d, PlanetSettings(planetSettings.x, planetSettings.y, planetSettings.z, planetSettings.w, sun,
        planetSea, planetLand, planetPeak, planetWeather.x, planetWeather.y, planetWeather.z, 0.));
    result = vec4(p.rgb, 1. - p.a);
}
