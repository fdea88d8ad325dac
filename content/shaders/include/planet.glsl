// A planet seen from `eye` (in its own frame) along `d`: land, sea, clouds, lamps at night, and air around it.
struct PlanetSettings {
    float radius, light, scale, seed;
    vec3 sun;
    vec3 sea, land, peak; // colours
    float water, cloud, fire; // how high the sea stands, how much cloud, how much glows through cracks
    float turn; // round its axis, radians
};

// Brightness of cratered ground: one crater in most cells of a grid, with a wall in shade and a bright rim.
float craters(vec3 at, vec3 sun) {
    vec3 cell = floor(at), middle = cell + .35 + .3 * vec3(hash3(cell), hash3(cell + 17.), hash3(cell + 43.));
    float size = .12 + .18 * hash3(cell + 71.), far = length(at - middle) / size;
    float bowl = fadeOut(.85, 1., far), rim = smoothstep(.85, 1., far) * fadeOut(1., 1.15, far);
    return 1. - bowl * (.22 + .45 * dot(at - middle, sun) / size) + .3 * rim;
}

// Colour in rgb; alpha is how much of what lies behind still shows.
vec4 planetAlong(vec3 eye, vec3 d, PlanetSettings s) {
    float b = dot(eye, d), c = dot(eye, eye), solid = b * b - c + s.radius * s.radius, top = s.radius * 1.035, air = b * b - c + top * top;
    if (air <= 0.)
        return vec4(0, 0, 0, 1);
    float from = max(-b - sqrt(air), 0.), to = -b + sqrt(air);
    if (to <= 0.)
        return vec4(0, 0, 0, 1);
    bool airless = s.cloud <= 0.;
    vec3 colour = vec3(0);
    float behind = 1.;
    if (solid > 0. && -b - sqrt(solid) > 0.) {
        behind = 0.;
        to = -b - sqrt(solid);
        vec3 normal = (eye + d * to) / s.radius, own = normal;
        own.xz = mat2(cos(s.turn), sin(s.turn), -sin(s.turn), cos(s.turn)) * own.xz;
        vec3 at = own * s.scale + s.seed;
        float sunHeight = dot(normal, s.sun), day = smoothstep(-.06, .28, sunHeight), facing = dot(-d, normal);

        float height = clouds(at * 1.1 + .6 * vec3(clouds(at * 2.1, 4)), 8), land = smoothstep(s.water, s.water + .03, height);
        vec3 sea = mix(s.sea * vec3(.43, .31, .52), s.sea, smoothstep(s.water - .12, s.water + .02, height));
        vec3 ground = mix(s.land, s.peak, smoothstep(.38, .62, clouds(at * 3. + 11., 5)));
        ground = mix(ground, mix(s.peak, vec3(.26, .25, .24), .6), smoothstep(max(.62, s.water + .12), max(.75, s.water + .25), height));
        vec3 surface = mix(sea, ground * (.7 + .6 * clouds(at * 22., 3)), land);
        if (airless) {
            vec3 ownSun = s.sun;
            ownSun.xz = mat2(cos(s.turn), sin(s.turn), -sin(s.turn), cos(s.turn)) * ownSun.xz;
            surface = mix(s.sea, ground, smoothstep(s.water, s.water + .2, height)) * (.7 + .6 * clouds(at * 22., 3));
            surface *= craters(at * 1.7, ownSun) * craters(at * 4.1, ownSun) * craters(at * 9.3, ownSun);
            land = 1.; // nothing glints
        }

        vec3 sky = at * 1.5 + vec3(0, 4, 0);
        sky += .95 * (vec3(clouds(sky * 1.3, 5), clouds(sky * 1.3 + 5.2, 5), clouds(sky * 1.3 + 9.7, 5)) - .5) * vec3(1.5, .6, 1.5);
        vec3 stretch = vec3(1.2, 1.9, 1.2) * 1.6;
        float thick = clouds(sky * stretch, 9), wisps = clouds(sky * 9. + 3., 5), least = mix(.62, .44, smoothstep(.35, .65, clouds(at * .55 + 2., 3)));
        least += (.5 - s.cloud) * .5;
        float cover = smoothstep(least, least + .20, thick + .30 * (wisps - .5)) * smoothstep(.0, .14, facing) * step(.001, s.cloud);
        float shade = smoothstep(least, least + .20, clouds((sky + s.sun * .05) * stretch, 6));
        float relief = clamp(1. + (thick - clouds((sky + s.sun * .03) * stretch, 8)) * 6., .45, 1.5);

        vec3 warm = mix(vec3(1., .50, .25), vec3(1., .97, .92), airless ? 1. : smoothstep(0., .35, sunHeight));
        float glint = pow(max(dot(reflect(d, normal), s.sun), 0.), 28.) * (1. - land) * (1. - cover) * smoothstep(.03, .30, facing);
        colour = surface * (1. - .55 * shade) * day * warm * 3.4 + glint * vec3(1., .85, .6) * .55 * day;
        vec3 white = mix(vec3(.86, .90, .95), s.peak * vec3(2.6, 2.4, 2.5), clamp(s.cloud * 2. - 1., 0., 1.) * .85);
        colour = mix(colour, white * day * warm * 1.9 * relief, cover * .92);
        float city = smoothstep(.62, .80, valueNoise(at * 60.)) * smoothstep(.45, .62, clouds(at * 9., 4)) * land * (1. - cover);
        float cracks = fadeOut(.0, .06, abs(clouds(at * 4.3 + 3., 6) - .5)) * (1. - cover);
        colour += vec3(1.6, .42, .06) * cracks * s.fire * (.4 + 1.6 * fadeOut(.4, .55, height));
        colour = (colour + vec3(1., .62, .28) * city * fadeOut(-.08, .10, sunHeight) * .5) * s.light;
    }
    if (airless)
        return vec4(colour, behind);
    // Air: blue by depth, orange where the sun sets.
    vec3 sum = vec3(0);
    float depth = 0., fall = s.radius * .0075, stride = (to - from) / 14.;
    for (int i = 0; i < 14; i++) {
        vec3 p = eye + d * (from + stride * (float(i) + .5));
        float r = length(p), sunHeight = dot(p / r, s.sun), dense = exp(-max(r - s.radius, 0.) / fall) * stride / s.radius;
        depth += dense;
        sum += dense * smoothstep(-.18, .22, sunHeight) * mix(vec3(1., .38, .14), vec3(1.), smoothstep(-.06, .30, sunHeight)) * exp(-depth * vec3(2., 5., 11.));
    }
    float towardsSun = dot(d, s.sun);
    vec3 haze = sum * (vec3(2.6, 6.6, 15.) * .5625 * (1. + towardsSun * towardsSun) + vec3(5.) * pow(max(towardsSun, 0.), 12.));
    vec3 through = exp(-depth * vec3(1.1, 2.4, 5.));
    return vec4(colour * through + haze * 1.25 * s.light, behind * through.g);
}
