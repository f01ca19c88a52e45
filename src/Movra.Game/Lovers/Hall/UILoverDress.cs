namespace Movra.Game;

/// <summary>
/// Shows a companion's costumes. The next costume to be unlocked is shown from behind, and later costumes are hidden.
/// </summary>
public class UILoverDress : LoverScreen
{
    private List<ID_Count> dressL = [];
    private int curIndex;

    public static void Show(string id) => Open("LoverDressUI", "id", id);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (!HasPlayer)
            return;
        if (Lovers.RedDress(ShownId))
            Lovers.RequestClearDressRed(ShownId);
        UILoverDetails.Show(ShownId);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("leftBtn", () => ChangeDress(curIndex - 1));
        OnTap("rightBtn", () => ChangeDress(curIndex + 1));
        OnTap("changeBtn", () => Lovers.RequestChangeDress(ShownId, dressL[curIndex].id));
    }

    protected override void Draw()
    {
        SetText("title", Text("change_clothe_1", Lovers.NameOf(ShownId)));
        ShowPicture(Object, "lockSp", $"girlsImg/{ShownId}{Lovers.GetGenderSuffix(ShownId)}_img");
        dressL = LoverController.GetDressList(ShownId).ConvertAll(LoverController.GetLastPair);
        ChangeDress(Math.Max(0, dressL.FindLastIndex(Lovers.RedDress(ShownId) ? IsUnlocked : IsWorn)));
    }

    private bool IsUnlocked(ID_Count suit) => suit.count <= Lovers.Lover(ShownId).GetInt("D2");

    private bool IsWorn(ID_Count suit) => suit.id == Lovers.Lover(ShownId).GetString("SuitOn");

    private void ChangeDress(int index)
    {
        curIndex = (index + dressL.Count) % dressL.Count;
        var suit = dressL[curIndex];
        var curtain = xWidget<XCurtain>("lianzi");
        var isUnlocked = IsUnlocked(suit);
        var isSecret = !IsUnlocked(suit) && curIndex > 0 && !IsUnlocked(dressL[curIndex - 1]);
        StopAllRoutines();
        SetText("page", $"{curIndex + 1}/{dressL.Count}");
        SetActive("flower", false);
        SetActive("lock", !isUnlocked);
        SetActive("unLock", isUnlocked);
        SetActive("lockSp", isSecret);
        SetActive("girlModel", !isSecret);
        SetText("unlockLab", Text("change_clothe_4", suit.count));
        xButton("changeBtn").SetEnabled(!IsWorn(suit));
        xButton("changeBtn").SetTextKey(IsWorn(suit) ? "change_clothe_3" : "change_clothe_2");
        if (!isSecret)
        {
            (Figure.isCanRotate, Figure.shield_click, Figure.ModelRotation) =
                (isUnlocked, !isUnlocked, new Vector3(0, isUnlocked ? 0 : 180, 0));
            ShowModel(Figure, suit.id + Lovers.GetGenderSuffix(ShownId));
        }
        curtain.Open();
        if (!isUnlocked)
            return;
        curtain.Play(closesAtOnce: true, opensAt: 0.1f);
        RunAfter(1.5f, () => SetActive("flower", true));
        RunAfter(4, () => SetActive("flower", false));
    }
}
