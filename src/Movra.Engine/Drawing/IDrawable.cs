namespace Movra.Engine.Drawing;

/// <summary>Something that a camera draws, such as a mesh, a line, a particle system or a batch of widgets.</summary>
public interface IDrawable
{
    /// <summary>The layer, which determines the cameras that draw the object.</summary>
    int Layer { get; }

    /// <summary>
    /// Position in the drawing order. Lower values are drawn first. Solid objects have 2000, transparent ones and
    /// widgets 3000 or more. To place an effect between widgets, use the queue of a widget batch plus or minus one.
    /// </summary>
    int RenderQueue { get; }

    /// <summary>Returns false if the object is completely outside the view and needn't be drawn.</summary>
    bool IsInView(in DrawContext context) => true;

    /// <summary>
    /// Returns the position within the render queue. Lower values are drawn first, and equal ones in the order in which
    /// they were added.
    /// </summary>
    float GetOrder(in DrawContext context) => 0;

    /// <summary>Draws the object to the current target. Only called with a window.</summary>
    void Draw(in DrawContext context);
}
