using System.Security.Cryptography;

namespace Movra.Game;

// The board and the strip of loose pieces. Every drop goes into the stored game, and the board is drawn from that.
public partial class UIInterestingPuzzle
{
    private const int cellWide = 128, cellHeight = 98, FirstCentre = 2, NoSlot = -1;

    private readonly List<XPuzzleDragItem> _slots = [];
    private int _centre = FirstCentre, _hovered = NoSlot;
    private string _held = "";

    private static List<string> Laid => Game.GetStringList("puzzle");

    private UICenterXListOnScrollView Strip => xWidget<UICenterXListOnScrollView>("Strip");

    private XPuzzleDragItem Floating => xSubObject("drag_item").Need<XPuzzleDragItem>();

    private void BindBoard()
    {
        List("Grids").Fill(Enumerable.Range(0, ZubActivityController.JigsawPieces), (cell, i) =>
        {
            var (row, column) = Math.DivRem(i, XPuzzleDragItem.Columns);
            var frame = cell.Need<Widget>();
            (frame.Left, frame.Bottom) = (column * cellWide, row * cellHeight);
            _slots.Add(PieceOf(cell));
        });
        OnTap("LeftArrow", Strip.CenterPre);
        OnTap("RightArrow", Strip.CenterNext);
        Strip.SetListener((_, count, page) =>
        {
            SetActive("LeftArrow", page > FirstCentre);
            SetActive("RightArrow", page < count - FirstCentre - 1);
        });
    }

    private XPuzzleDragItem PieceOf(SceneObject cell)
    {
        var piece = cell.Need("puzzle_item").Need<XPuzzleDragItem>();
        (piece.startDrag, piece.OnDragEvent, piece.endDrag) = (StartDrag, OnDrag, EndDrag);
        return piece;
    }

    private void UpdateSlots()
    {
        _hovered = NoSlot;
        foreach (var (i, piece) in Laid.Index())
            _slots[i].Show(piece);
    }

    private void UpdateFragment(bool recentre)
    {
        var list = List("Strip");
        var loose = Game.GetIntList("fragment");
        list.Resize(loose.Count);
        foreach (var (i, number) in loose.Index())
            PieceOf(list[i].Object).Show($"{_id}_{number}");
        SetActive("LeftArrow", false);
        SetActive("RightArrow", false);
        _centre = Math.Clamp(recentre ? Strip.pageIndex : _centre, 0, Math.Max(0, loose.Count - 1));
        if (loose.Count > 0)
            Strip.Recenter(_centre, instant: !recentre);
    }

    private void StartDrag(XPuzzleDragItem item)
    {
        Floating.Show(_held = item.SpriteName);
        OnDrag(item);
    }

    private void OnDrag(XPuzzleDragItem item)
    {
        if (PointerEvents.Current.TryProject(Floating.Object.Parent!, out var place))
            Floating.Transform.LocalPosition = new Vector3(place, 0);
        if (GetGridIndex() is var slot && slot == _hovered)
            return;
        if (_hovered != NoSlot)
            _slots[_hovered].Show(Laid[_hovered]);
        if ((_hovered = slot) != NoSlot)
            _slots[slot].Show(_held, _slots[slot] == item ? 1 : 0.5f);
    }

    private void EndDrag(XPuzzleDragItem item)
    {
        var source = _slots.IndexOf(item);
        Floating.Show("");
        if (Now >= Game.GetInt("end_time"))
            return;
        if (item.DragType == XPuzzleDragItem.PuzzleDragType.Fragment && _hovered != NoSlot)
            Activities.ChangePuzzleItem(_hovered, _held);
        else if (source != NoSlot && _hovered != NoSlot)
            Activities.ReplacePuzzleItem(source, _hovered);
        else if (source != NoSlot && GetFragmentIndex() is >= 0 and var place)
            Activities.RemovePuzzleItem(source, place, _held);
        UpdateSlots();
        UpdateFragment(recentre: true);
        CheckChallengeSucceed();
    }

    /// <summary>The slot under the pointer.</summary>
    private int GetGridIndex()
    {
        var board = xWidget<Widget>("Grids");
        if (!PointerEvents.Current.TryProject(board.Object, out var point) || !board.LocalRect.Contains(point))
            return NoSlot;
        return Math.Min(XPuzzleDragItem.Columns - 1, (int)((point.X - board.LocalRect.X) / cellWide))
            + Math.Min(XPuzzleDragItem.Rows - 1, (int)((point.Y - board.LocalRect.Y) / cellHeight))
                * XPuzzleDragItem.Columns;
    }

    /// <summary>How many loose pieces lie left of the pointer; -1 when that isn't over the strip.</summary>
    private int GetFragmentIndex()
    {
        var tray = xWidget<Widget>("FragmentInfo");
        return PointerEvents.Current.TryProject(tray.Object, out var point) && tray.LocalRect.Contains(point)
            ? List("Strip").Count(piece => tray.Transform.InverseTransformPoint(piece.Transform.Position).X < point.X)
            : -1;
    }

    private void CheckChallengeSucceed()
    {
        var pieces = Laid.ConvertAll(ZubActivityController.GetFragValue);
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

    private void OnVerified(JsonTree data, string error)
    {
        if (this == null)
            return;
        SetActive("Mask", false);
        if (error != "ok")
            return;
        var syncItem = data.GetSubJsonTreeList("syncItem");
        xSubObject("CountDown").GetWidget<XCountdown>("time").StopCountDown();
        xSubObject("CountDown").SetText("time", NumberFormat.Duration(data.GetInt($"g_r.{_id}.t")));
        UIMgr.instance.CloseUI("MessageBox");
        ThemeViews.Play("sound_success1");
        UIStarReward.Show(data.GetString("star"), data.GetInt("t"), syncItem, _ =>
        {
            Items.FlowAddItem(syncItem);
            if (IsActive())
                UpdateView();
        });
    }
}
