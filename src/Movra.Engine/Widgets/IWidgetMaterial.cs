using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>A way of drawing of a widget's own. Widgets that share one are drawn together.</summary>
public interface IWidgetMaterial
{
    /// <summary>
    /// The shader, in use with this material's values. It reads the common values of widgets besides.
    /// </summary>
    Shader Use();
}
