/*
 * Runs the drag and drop of the jigsaw and has a full board checked. BindBoard must create the
 * slots before anything is drawn. StartDrag, OnDrag and EndDrag then share the dragged piece's
 * name and the hovered slot. EndDrag makes at most one move through the activity controller and
 * calls VerifySolution, whose reply ends in OnVerified.
 */
using System.Security.Cryptography;

namespace Movra.Game;

// The board and the strip of loose pieces. A dropped piece changes the game's data in the store. Then the board and the
// strip are redrawn from the store.
public partial class UIInterestingPuzzle
{
    private const int CellWidth = 128, CellHeight = 98, FirstCentre = 2, NoSlot = -1;

    /// <summary>
    /// A slot's index is also its cell's index in PlacedPieces.
    /// </summary>
    private readonly List<XPuzzleDragItem> _slots = [];
    private int _centredPiece = FirstCentre, _hoveredSlot = NoSlot;
    private string _draggedPiece = "";

    private static List<string> PlacedPieces => RunningGame.GetStringList("puzzle");

    private UICenterXListOnScrollView Strip => xWidget<UICenterXListOnScrollView>("Strip");

    private XPuzzleDragItem DragCopy => xSubObject("drag_item").Need<XPuzzleDragItem>();

    private void BindBoard()
    {
        List("Grids").Fill(Enumerable.Range(0, ZubActivityController.JigsawPieces), (cell, i) =>
        {
            // Cell 17 is in row 3, column 2, so its left is 256 and its bottom 294.
            // GetSlotUnderPointer reverses this.
            var (row, column) = Math.DivRem(i, XPuzzleDragItem.Columns);
            var frame = cell.Need<Widget>();
            (frame.Left, frame.Bottom) = (column * CellWidth, row * CellHeight);
            _slots.Add(InitPiece(cell));
        });
        OnTap("LeftArrow", Strip.CenterPre);
        OnTap("RightArrow", Strip.CenterNext);
        // With 10 loose pieces, the left arrow shows from page 3 on and the right arrow up to page
        // 6.
        Strip.SetListener((_, count, page) =>
        {
            SetActive("LeftArrow", page > FirstCentre);
            SetActive("RightArrow", page < count - FirstCentre - 1);
        });
    }

    private XPuzzleDragItem InitPiece(SceneObject cell)
    {
        // Cells and strip pieces share these handlers, so EndDrag has to tell them apart.
        // Assigning them, not adding, keeps a reused strip piece from calling them twice.
        var piece = cell.Need("puzzle_item").Need<XPuzzleDragItem>();
        (piece.startDrag, piece.OnDragEvent, piece.endDrag) = (StartDrag, OnDrag, EndDrag);
        return piece;
    }

    private void UpdateSlots()
    {
        _hoveredSlot = NoSlot;
        foreach (var (i, piece) in PlacedPieces.Index())
            _slots[i].Show(piece);
    }

    private void UpdateStrip(bool recentre)
    {
        var list = List("Strip");
        var loosePieces = RunningGame.GetIntList("fragment");
        list.Resize(loosePieces.Count);
        // The store keeps loose pieces as numbers, so 17 of picture 2 becomes "2_17" here.
        foreach (var (i, number) in loosePieces.Index())
            InitPiece(list[i].Object).Show($"{_pictureId}_{number}");
        SetActive("LeftArrow", false);
        SetActive("RightArrow", false);
        // The centre must exist after a piece has left: index 9 of 10 pieces becomes 8 when 9
        // remain. The inner Max keeps the upper limit at 0 for an empty strip, because Clamp
        // throws if it is below the lower one.
        _centredPiece = Math.Clamp(recentre ? Strip.pageIndex : _centredPiece, 0, Math.Max(0, loosePieces.Count - 1));
        if (loosePieces.Count > 0)
            Strip.Recenter(_centredPiece, instant: !recentre);
    }

    private void StartDrag(XPuzzleDragItem item)
    {
        // Calling OnDrag at once puts the copy under the pointer, not where the last drag left it.
        DragCopy.Show(_draggedPiece = item.SpriteName);
        OnDrag(item);
    }

    private void OnDrag(XPuzzleDragItem item)
    {
        if (PointerEvents.Current.TryProject(DragCopy.Object.Parent!, out var position))
            DragCopy.Transform.LocalPosition = new Vector3(position, 0);
        // Slots are redrawn only when the pointer enters another one. Going from cell 3 to 4
        // restores 3 from the store and previews the piece in 4.
        if (GetSlotUnderPointer() is var slot && slot == _hoveredSlot)
            return;
        if (_hoveredSlot != NoSlot)
            _slots[_hoveredSlot].Show(PlacedPieces[_hoveredSlot]);
        // The preview is half transparent, except in the piece's own cell, where it still lies.
        if ((_hoveredSlot = slot) != NoSlot)
            _slots[slot].Show(_draggedPiece, _slots[slot] == item ? 1 : 0.5f);
    }

    private void EndDrag(XPuzzleDragItem item)
    {
        var source = _slots.IndexOf(item);
        DragCopy.Show("");
        // A drop after the end time makes no move, so it can't complete the board.
        if (Now >= RunningGame.GetInt("end_time"))
            return;
        // The cases are strip to cell, cell to cell, and cell to strip. Any other drop moves
        // nothing, and the redraw below clears its preview.
        if (item.DragType == XPuzzleDragItem.PuzzleDragType.Fragment && _hoveredSlot != NoSlot)
            Activities.ChangePuzzleItem(_hoveredSlot, _draggedPiece);
        else if (source != NoSlot && _hoveredSlot != NoSlot)
            Activities.ReplacePuzzleItem(source, _hoveredSlot);
        else if (source != NoSlot && GetDropPosition() is >= 0 and var fragmentIndex)
            Activities.RemovePuzzleItem(source, fragmentIndex, _draggedPiece);
        UpdateSlots();
        UpdateStrip(recentre: true);
        VerifySolution();
    }

    /// <summary>Returns the index of the board's cell under the pointer, or <see cref="NoSlot"/>.</summary>
    private int GetSlotUnderPointer()
    {
        var board = xWidget<Widget>("Grids");
        if (!PointerEvents.Current.TryProject(board.Object, out var point) || !board.LocalRect.Contains(point))
            return NoSlot;
        // Offsets of 300 and 310 give column 2 and row 3, so cell 17. Min keeps a point on the far
        // edge in the last column or row.
        return Math.Min(XPuzzleDragItem.Columns - 1, (int)((point.X - board.LocalRect.X) / CellWidth))
            + Math.Min(XPuzzleDragItem.Rows - 1, (int)((point.Y - board.LocalRect.Y) / CellHeight))
                * XPuzzleDragItem.Columns;
    }

    /// <summary>
    /// Returns the position in the strip where a dropped piece is inserted: the number of loose pieces left of the
    /// pointer. Returns -1 if the pointer isn't over the strip.
    /// </summary>
    private int GetDropPosition()
    {
        var tray = xWidget<Widget>("FragmentInfo");
        // Positions are compared in the tray's own space. A drop left of all pieces gives 0.
        return PointerEvents.Current.TryProject(tray.Object, out var point) && tray.LocalRect.Contains(point)
            ? List("Strip").Count(piece => tray.Transform.InverseTransformPoint(piece.Transform.Position).X < point.X)
            : -1;
    }

    private void VerifySolution()
    {
        // An empty cell has no number and gives -1, so only a full board is sent.
        var pieces = PlacedPieces.ConvertAll(ZubActivityController.GetFragValue);
        if (pieces.Contains(-1))
            return;
        try
        {
            Activities.PuzzleVerify(_pictureId, string.Concat(pieces.Select(static piece => $"{piece},")), OnVerified);
            // Set only after the call: if encryption throws, nothing was sent and the board stays
            // usable.
            SetActive("Mask", true);
        }
        catch (Exception e) when (e is ArgumentException or CryptographicException)
        {
            GlobalManager.LogException(e);
        }
    }

    private void OnVerified(JsonTree reply, string status)
    {
        // The reply can come after the screen has been destroyed.
        if (this == null)
            return;
        SetActive("Mask", false);
        if (status != "ok")
            return;
        var syncItem = reply.GetSubJsonTreeList("syncItem");
        // The countdown must stop first, or it could overwrite the final time and still end the
        // game.
        xSubObject("CountDown").GetWidget<XCountdown>("time").StopCountDown();
        xSubObject("CountDown").SetText("time", NumberFormat.Duration(reply.GetInt($"g_r.{_pictureId}.t")));
        UIMgr.instance.CloseUI("MessageBox");
        ThemeViews.PlaySound("sound_success1");
        // The rewards are added when the player closes the reward screen. PuzzleEnd has removed
        // the game by then, so the list opens.
        UIStarReward.Show(reply.GetString("star"), reply.GetInt("t"), syncItem, _ =>
        {
            Items.FlowAddItem(syncItem);
            if (IsActive())
                ShowListOrGame();
        });
    }
}
