// Draws everything in the 3D world. There are no light sources: the vertex colours contain light and shade.
// src/engine/graphics/README.md explains the properties.
uniform sampler2D _MainTex;
uniform sampler2D _GlitchX;
uniform sampler2D _GlitchY;
uniform vec4 _Color;  //= 1 1 1 1
uniform vec4 _OffColor;
uniform vec4 _AdditiveColor;
uniform float _Shadow;
uniform float _U;
uniform float _V;
uniform float _Alpha;   //= 1
uniform float _Alpha2;  //= 1
uniform float _Index;
uniform float _Angle;
uniform float _ColorMap;
uniform vec4 _BossAdditiveColor;
uniform float _BossAdditiveColorVal;
uniform vec4 _AirColor;
uniform vec4 _AirReach;  //= 0 1 0 0

#ifdef VERTEX
uniform mat4 uScreen;
uniform mat4 uWorld;
uniform vec3 uEye;
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 middle;
layout(location = 5) in vec4 joints;
layout(location = 6) in vec4 weights;
out vec2 vUv;
out vec4 vColor;
out float vAway;

#ifdef BONES
layout(std140) uniform Bones { vec4 uBones[384]; };
vec3 follow(float joint) {
  int row = int(joint) * 3;
  vec4 at = vec4(position, 1.0);
  return vec3(dot(uBones[row], at), dot(uBones[row + 1], at), dot(uBones[row + 2], at));
}
#endif

void main() {
#ifdef BONES
  vec3 place = follow(joints.x) * weights.x + follow(joints.y) * weights.y + follow(joints.z) * weights.z +
               follow(joints.w) * weights.w;
#else
  vec3 place = (uWorld * vec4(position, 1.0)).xyz;
#endif
  gl_Position = uScreen * vec4(place, 1.0);
  vAway = distance(place, uEye);
  vColor = color;

  vec2 size = vec2(textureSize(_MainTex, 0)), from = (uv - middle) * size;
  float angle = radians(_Angle);
  vUv = _Angle == 0.0 ? uv : middle + vec2(cos(angle) * from.x - sin(angle) * from.y,
                                           sin(angle) * from.x + cos(angle) * from.y) / size;
#ifdef STRIP
  vUv.x = (vUv.x + floor(_Index)) * size.y / size.x;
#endif
  vUv += vec2(_U, _V);
}
#else

in vec2 vUv;
in vec4 vColor;
in float vAway;
out vec4 result;

void main() {
  vec4 color = vColor * _Color;
  color.a *= _Alpha * _Alpha2;
  vec2 uv = vUv;
#ifdef GLITCH
  uv += (vec2(texture(_GlitchX, vUv).r, texture(_GlitchY, vUv).r) * 255.0 - 127.0) / 127.0 * 0.08;
#endif
  result = texture(_MainTex, uv) * vec4(color.rgb * color.a, color.a);  // textures have premultiplied alpha
#ifdef CUT_OUT
  if (result.a < 0.5) discard;
#endif
  if (_ColorMap > 0.5) {
    if (texture(_MainTex, uv).a * vColor.a < 0.5) discard;  // faded objects can be touched, so _Alpha is left out
    result = vec4(_OffColor.rgb, 1.0);
    return;
  }
#ifdef GRAY
  result.rgb = vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114)));
#endif
#ifdef FLAT
  result.rgb = color.rgb * result.a;
#endif
  result.rgb *= mix(vec3(1.0), vec3(0.62, 0.62, 0.74), _Shadow);
#ifdef AIR
  float thick = clamp((vAway - _AirReach.x) / (_AirReach.y - _AirReach.x), 0.0, 1.0);
  result.rgb = mix(result.rgb, _AirColor.rgb * result.a, thick * (2.0 - thick) * _AirReach.z);
#endif
#if defined(NIGHT) && !defined(LIGHT)
  result.rgb *= vec3(0.42, 0.46, 0.68);
#endif
  result.rgb += _AdditiveColor.rgb * result.a;
#ifdef BOSS
  result.rgb += _BossAdditiveColor.rgb * _BossAdditiveColorVal * result.a;
#endif
}
#endif
