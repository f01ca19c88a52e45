using System.Security.Cryptography;

namespace Movra.Game;

// The board and the strip of loose pieces. Dropping a piece changes the game in the store; then both are redrawn from
// it.
public partial class UIInterestingPuzzle
{
    private const int cellWide = 128, cellHeight = 98, FirstCentre = 2, NoSlot = -1;

    private readonly List<XPuzzleDragItem> _slots = [];
    private int _centre = FirstCentre, _hoveredSlot = NoSlot;
    private string _draggedPiece = "";

    private static List<string> PlacedPieces => Game.GetStringList("puzzle");

    private UICenterXListOnScrollView Strip => xWidget<UICenterXListOnScrollView>("Strip");

    private XPuzzleDragItem DragCopy => xSubObject("drag_item").Need<XPuzzleDragItem>();

    private void BindBoard()
    {
        List("Grids").Fill(Enumerable.Range(0, ZubActivityController.JigsawPieces), (cell, i) =>
        {
            var (row, column) = Math.DivRem(i, XPuzzleDragItem.Columns);
            var frame = cell.Need<Widget>();
            (frame.Left, frame.Bottom) = (column * cellWide, row * cellHeight);
            _slots.Add(InitPiece(cell));
        });
        OnTap("LeftArrow", Strip.CenterPre);
        OnTap("RightArrow", Strip.CenterNext);
        Strip.SetListener((_, count, page) =>
        {
            SetActive("LeftArrow", page > FirstCentre);
            SetActive("RightArrow", page < count - FirstCentre - 1);
        });
    }

    private XPuzzleDragItem InitPiece(SceneObject cell)
    {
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

    private void UpdateFragment(bool recentre)
    {
        var list = List("Strip");
        var loose = Game.GetIntList("fragment");
        list.Resize(loose.Count);
        foreach (var (i, number) in loose.Index())
            InitPiece(list[i].Object).Show($"{_id}_{number}");
        SetActive("LeftArrow", false);
        SetActive("RightArrow", false);
        _centre = Math.Clamp(recentre ? Strip.pageIndex : _centre, 0, Math.Max(0, loose.Count - 1));
        if (loose.Count > 0)
            Strip.Recenter(_centre, instant: !recentre);
    }

    private void StartDrag(XPuzzleDragItem item)
    {
        DragCopy.Show(_draggedPiece = item.SpriteName);
        OnDrag(item);
    }

    private void OnDrag(XPuzzleDragItem item)
    {
        if (PointerEvents.Current.TryProject(DragCopy.Object.Parent!, out var position))
            DragCopy.Transform.LocalPosition = new Vector3(position, 0);
        if (GetGridIndex() is var slot && slot == _hoveredSlot)
            return;
        if (_hoveredSlot != NoSlot)
            _slots[_hoveredSlot].Show(PlacedPieces[_hoveredSlot]);
        if ((_hoveredSlot = slot) != NoSlot)
            _slots[slot].Show(_draggedPiece, _slots[slot] == item ? 1 : 0.5f);
    }

    private void EndDrag(XPuzzleDragItem item)
    {
        var source = _slots.IndexOf(item);
        DragCopy.Show("");
        if (Now >= Game.GetInt("end_time"))
            return;
        if (item.DragType == XPuzzleDragItem.PuzzleDragType.Fragment && _hoveredSlot != NoSlot)
            Activities.ChangePuzzleItem(_hoveredSlot, _draggedPiece);
        else if (source != NoSlot && _hoveredSlot != NoSlot)
            Activities.ReplacePuzzleItem(source, _hoveredSlot);
        else if (source != NoSlot && GetFragmentIndex() is >= 0 and var fragmentIndex)
            Activities.RemovePuzzleItem(source, fragmentIndex, _draggedPiece);
        UpdateSlots();
        UpdateFragment(recentre: true);
        CheckChallengeSucceed();
    }

    /// <summary>Returns the index of the board's cell under the pointer, or <see cref="NoSlot"/>.</summary>
    private int GetGridIndex()
    {
        var board = xWidget<Widget>("Grids");
        if (!PointerEvents.Current.TryProject(board.Object, out var point) || !board.LocalRect.Contains(point))
            return NoSlot;
        return Math.Min(XPuzzleDragItem.Columns - 1, (int)((point.X - board.LocalRect.X) / cellWide))
            + Math.Min(XPuzzleDragItem.Rows - 1, (int)((point.Y - board.LocalRect.Y) / cellHeight))
                * XPuzzleDragItem.Columns;
    }

    /// <summary>
    /// Returns the position in the strip where a dropped piece is inserted: the number of loose pieces left of the
    /// pointer. Returns -1 if the pointer isn't over the strip.
    /// </summary>
    private int GetFragmentIndex()
    {
        var tray = xWidget<Widget>("FragmentInfo");
        return PointerEvents.Current.TryProject(tray.Object, out var point) && tray.LocalRect.Contains(point)
            ? List("Strip").Count(piece => tray.Transform.InverseTransformPoint(piece.Transform.Position).X < point.X)
            : -1;
    }

    private void CheckChallengeSucceed()
    {
        var pieces = PlacedPieces.ConvertAll(ZubActivityController.GetFragValue);
        if (pieces.Contains(-1))
            return;
        try
        {
            Activities.PuzzleVerify(_id, string.Concat(pieces.Select(static piece => $"{piece},")), OnVerified);
            SetActive("Mask", true);
        }
        catch (Exception e) when (e is ArgumentException or CryptographicException)
        {
            GlobalManager.LogException(e);
        }
    }

    private void OnVerified(JsonTree data, string status)
    {
        if (this == null)
            return;
        SetActive("Mask", false);
        if (status != "ok")
            return;
        var syncItem = data.GetSubJsonTreeList("syncItem");
        xSubObject("CountDown").GetWidget<XCountdown>("time").StopCountDown();
        xSubObject("CountDown").SetText("time", NumberFormat.Duration(data.GetInt($"g_r.{_id}.t")));
        UIMgr.instance.CloseUI("MessageBox");
        ThemeViews.PlaySound("sound_success1");
        UIStarReward.Show(data.GetString("star"), data.GetInt("t"), syncItem, _ =>
        {
            Items.FlowAddItem(syncItem);
            if (IsActive())
                UpdateView();
        });
    }
}
