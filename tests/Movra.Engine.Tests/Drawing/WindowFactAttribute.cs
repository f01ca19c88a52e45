using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Drawing;

/// <summary>A test that opens a window; skipped on a machine without a display.</summary>
public sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute()
    {
        if (!WindowHost.HasDisplay)
            Skip = "no display";
    }
}
