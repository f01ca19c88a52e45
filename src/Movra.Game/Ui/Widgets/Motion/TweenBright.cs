namespace Movra.Game;

/// <summary>Makes a widget blink: it alternates between bright and normal while the tween runs.</summary>
public sealed class TweenBright : TweenComponent
{
    private const int UpdatesPerState = 25;

    private int frame_count;

    /// <summary>Whether the next change makes the widget bright.</summary>
    public bool isBright { get; set; }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (frame_count == 0)
        {
            if (Object.GetComponent<Widget>() is { } widget)
                widget.Bright = isBright;
            isBright = !isBright;
        }
        frame_count = (frame_count + 1) % UpdatesPerState;
    }
}
