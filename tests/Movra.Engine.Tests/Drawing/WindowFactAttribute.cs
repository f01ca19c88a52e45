using Movra.Engine.Drawing;

namespace Movra.Engine.Tests.Drawing;

/// <summary>Marks a test that opens a window. The test is skipped on a machine without a display.</summary>
public sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute()
    {
        if (!WindowHost.HasDisplay)
            Skip = "no display";
    }
}
