namespace Movra.Game;

/// <summary>
/// Clears a text input when it is clicked, and logs the input's rectangle, which a browser's native field would cover.
/// </summary>
public sealed class WebGLNativeInputField : Component
{
    public TextInput? mInput { get; set; }

    [Callable]
    public void OnClickInput()
    {
        if (mInput == null
            || mInput.Object.GetComponent<LayoutBox>() is not { } box
            || PointerEvents.CameraOf(mInput.Object) is not { } camera)
            return;
        var corners = box.WorldCorners;
        var (low, high) = (camera.WorldToViewport(corners[0]), camera.WorldToViewport(corners[2]));
        Log.Info($"OnClickInput:{low.X * camera.PixelWidth:0},{(1 - high.Y) * camera.PixelHeight:0},"
            + $"{(high.X - low.X) * camera.PixelWidth:0},{(high.Y - low.Y) * camera.PixelHeight:0}");
        mInput.Text = "";
    }
}
