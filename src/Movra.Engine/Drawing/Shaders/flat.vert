// The visible area of a panel in world space (left, bottom, right, top; no limits if it is empty) and the width of its soft edges.
uniform vec4 clipArea;
uniform vec4 clipSoftness;

out vec2 uv;
out vec2 uv2;
out vec4 color;
out float greyness;
out vec4 inside;
out vec2 screen;

void main()
{
    vec4 position = world * vec4(vertexPosition, 1.0);
    gl_Position = viewProjection * position;
    uv = vertexUv * _MainTex_ST.xy + _MainTex_ST.zw;
    uv2 = vertexUv2;
    color = vertexColor * _Color;
    greyness = vertexExtra.x;
    color.rgb *= 1.0 + 0.5 * vertexExtra.y;
    // Distance from each edge, relative to the width of the soft edge.
    inside = clipArea.x >= clipArea.z ? vec4(1.0)
        : vec4(position.xy - clipArea.xy, clipArea.zw - position.xy) / max(clipSoftness.xyxy, vec4(1e-5));
    screen = gl_Position.xy / gl_Position.w * 0.5 + 0.5;
}
