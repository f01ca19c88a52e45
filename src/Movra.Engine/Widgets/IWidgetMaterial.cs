using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>A widget's own way of being drawn. Widgets that share a material are drawn together.</summary>
public interface IWidgetMaterial
{
    /// <summary>
    /// Activates the shader with this material's values and returns it. The caller then adds the values that all
    /// widgets have.
    /// </summary>
    Shader Use();
}
