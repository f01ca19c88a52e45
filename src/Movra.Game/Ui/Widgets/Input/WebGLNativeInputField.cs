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
        var (bottomLeft, topRight) = (camera.WorldToViewport(corners[0]), camera.WorldToViewport(corners[2]));
        Log.Info($"OnClickInput:{bottomLeft.X * camera.PixelWidth:0},{(1 - topRight.Y) * camera.PixelHeight:0},"
            + $"{(topRight.X - bottomLeft.X) * camera.PixelWidth:0},"
            + $"{(topRight.Y - bottomLeft.Y) * camera.PixelHeight:0}");
        mInput.Text = "";
    }
}
