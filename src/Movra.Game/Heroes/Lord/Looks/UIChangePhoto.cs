/*
 * Shows a picture with a square over it and returns the part inside as a new texture through a
 * callback. Drags are applied on frame updates and zoom events as they arrive; both compute a new
 * CropSquare for SetSquare, which keeps the stored square, its widget and the zoom scale in step.
 * ShowPhoto has to run first, since it sets the picture and the square that the others build on.
 */
namespace Movra.Game;

/// <summary>
/// Crops a picture to a square. The player drags the square or its corners, and resizes it by pinching or with the
/// mouse wheel.
/// </summary>
public class UIChangePhoto : LordScreen
{
    private const string CropSquareName = "cropRect";

    private ImgCallbackFunc? m_cb;
    private Texture m_img = null!;
    private CropSquare _square;

    /// <summary>
    /// The dragged handle, and the pointer's offset from the square's origin when the drag began; null while nothing is
    /// dragged.
    /// </summary>
    private (string Name, Vector2 Offset)? _draggedHandle;

    private Picture Photo => xWidget<Picture>("photo");
    private XTouchScale Zoom => xWidget<XTouchScale>(CropSquareName);

    public static void Show(Texture tex, ImgCallbackFunc? cb) => Open("ChangePhotoUI", "tex", tex, "cb", cb);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_cb = e.ps.GetObject("cb") as ImgCallbackFunc;
        _draggedHandle = null;
        // The "tex" parameter is either a texture or the name of one to load.
        ShowPhoto(e.ps.GetObject("tex") as Texture ?? ResourceManager.Load<Texture>(e.ps.GetString("tex"))!);
    }

    public void ShowPhoto(Texture img)
    {
        var frame = xWidget<Widget>("bg2");
        var square = CropSquare.Fit(img.Width, img.Height, frame.Width - 2, frame.Height - 2);
        m_img = img;
        Photo.Texture = img;
        Photo.Width = square.PictureWidth;
        Photo.Height = square.PictureHeight;
        (Zoom.minScale, Zoom.maxScale) = (1, (float)square.MaxSide / square.MinSide);
        SetSquare(square);
    }

    public Texture CropImg() => new(_square.Crop(m_img.Pixels!));

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var handle in (ReadOnlySpan<string>)[CropSquareName, "L_T", "L_D", "R_T", "R_D"])
            xSubObject(handle)
                .SetPressListener((_, isDown) =>
                    _draggedHandle = isDown
                    ? (handle, GetPointerPosition() - new Vector2(_square.X, _square.Y)) : null);
        Zoom.SetCb(new XUIEventCallback(this, zoom =>
        {
            var side = (int)MathF.Round(zoom.GetFloat("scale") * _square.MinSide);
            // Half the size difference goes to each side, so the centre stays put: shrinking from
            // 200 to 150 moves X and Y by 25.
            SetSquare(_square.With(_square.X + (_square.Side - side) / 2, _square.Y + (_square.Side - side) / 2, side));
        }));
        OnTap("okBtn", () =>
        {
            m_cb?.Invoke(CropImg());
            CloseUI();
        });
    }

    protected override void OnRenderFrameUpdate()
    {
        if (_draggedHandle is not var (handle, offset))
            return;
        var point = GetPointerPosition();
        // Subtracting the offset keeps the grabbed point under the pointer: a square at X 100
        // grabbed at 130 has offset 30, so a pointer at 150 puts it at 120. Corners ignore the
        // offset and take their flags from the handle's name: "R_D" passes true, then false.
        SetSquare(handle == CropSquareName
            ? _square.With((int)(point.X - offset.X), (int)(point.Y - offset.Y), _square.Side)
            : _square.WithCorner(handle[0] == 'R', handle[^1] == 'T', (int)point.X, (int)point.Y));
    }

    /// <summary>
    /// Measures from the origin of the photo's rect, as the square does. Gives (0, 0) if the
    /// pointer can't be projected.
    /// </summary>
    private Vector2 GetPointerPosition() =>
        PointerEvents.Current.TryProject(Photo.Object, out var point)
            ? point - new Vector2(Photo.LocalRect.X, Photo.LocalRect.Y)
            : default;

    private void SetSquare(CropSquare square)
    {
        var frame = xWidget<Widget>(CropSquareName);
        _square = square;
        frame.Left = square.X;
        frame.Bottom = square.Y;
        frame.Width = square.Side;
        frame.Height = square.Side;
        // Reverses the zoom callback's formula, so that corner drags update the scale too: side
        // 150 with a minimum of 100 gives 1.5.
        Zoom.CurScale = (float)square.Side / square.MinSide;
    }
}
