namespace Movra.Game;

/// <summary>
/// A piece of the jigsaw. While the player drags it, the piece stays in place and the screen moves a copy.
/// </summary>
public class XPuzzleDragItem : DragItem
{
    public const int Columns = 5, Rows = 7;

    public XPuzzleDragItem() => FollowsPointer = false;

    public enum PuzzleDragType
    {
        None,
        Fragment,
        Grid,
        Item,
    }

    public PuzzleDragType DragType { get; set; }

    /// <summary>The picture's id and the piece's number, as in "2_17"; empty for no piece.</summary>
    public string SpriteName { get; private set; } = "";

    [NotInTemplate]
    public Action<XPuzzleDragItem>? startDrag { get; set; }

    [NotInTemplate]
    public Action<XPuzzleDragItem>? OnDragEvent { get; set; }

    [NotInTemplate]
    public Action<XPuzzleDragItem>? endDrag { get; set; }

    public void Show(string spriteName, float alpha = 1)
    {
        SpriteName = spriteName;
        Object.SetActive(spriteName.Length > 0);
        if (spriteName.Length == 0)
            return;
        var picture = Object.Need<Picture>();
        var cell = ZubActivityController.GetFragValue(spriteName) - 1;
        picture.ShowPiece(PuzzlePictures.LoadPicture(spriteName.Split('_')[0]), cell, Columns, Rows);
        picture.Alpha = alpha;
    }

    protected override void OnDragStart() => startDrag?.Invoke(this);

    protected override void OnDragMove(Vector2 pixels) => OnDragEvent?.Invoke(this);

    protected override void OnDropped(SceneObject? surface) => endDrag?.Invoke(this);
}
