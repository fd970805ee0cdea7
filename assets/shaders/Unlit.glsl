//! blend alpha
#ifdef VERTEX
uniform mat4 uScreen;
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec2 uv;
out vec2 vUv;
out vec4 vColor;
void main() {
  gl_Position = uScreen * vec4(position, 1.0);
  vUv = uv;
  vColor = color;
}
#else
uniform sampler2D _MainTex;
uniform vec4 _Color;
in vec2 vUv;
in vec4 vColor;
out vec4 result;
void main() {
  vec4 color = vColor * _Color;
  result = texture(_MainTex, vUv) * vec4(color.rgb * color.a, color.a);
}
#endif
