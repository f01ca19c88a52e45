using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>
/// A material that replaces the usual one of a widget. Widgets with the same material can share a draw call.
/// </summary>
public interface IWidgetMaterial
{
    /// <summary>
    /// Activates the shader with this material's values and returns it. The caller then sets the values that every
    /// widget shader needs, such as the texture.
    /// </summary>
    Shader Use();
}
