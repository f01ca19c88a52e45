namespace Movra.Game;

/// <summary>Enlarges a picture that is narrower than the window to the window's width.</summary>
public sealed class XFixedWidth : XUIBehaviour
{
    protected override void OnStart()
    {
        base.OnStart();
        var width = (int)UIMgr.desktopFullSize.X;
        if (Object.GetComponent<Widget>() is { } widget && width > widget.Width)
            (widget.Width, widget.Height) = (width, (int)((float)width / widget.Width * widget.Height));
    }
}
