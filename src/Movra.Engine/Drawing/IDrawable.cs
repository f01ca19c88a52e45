namespace Movra.Engine.Drawing;

/// <summary>Something that a camera draws: a mesh, a line, a particle system or a run of widgets.</summary>
public interface IDrawable
{
    /// <summary>The layer, which decides the cameras that see it.</summary>
    int Layer { get; }

    /// <summary>
    /// The place in the drawing order: lower ones first. Solid things stand at 2000, see-through ones and widgets from
    /// 3000 on; effects among widgets take the number of a widget's run plus or minus one.
    /// </summary>
    int RenderQueue { get; }

    /// <summary>False when it lies wholly beside the view; then it isn't drawn.</summary>
    bool IsSeen(in DrawContext context) => true;

    /// <summary>The order within one queue: lower ones first, equal ones in the order in which they joined.</summary>
    float GetOrder(in DrawContext context) => 0;

    /// <summary>Draws into the current target. Only called with a window.</summary>
    void Draw(in DrawContext context);
}
