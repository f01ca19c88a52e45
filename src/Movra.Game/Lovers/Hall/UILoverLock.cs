namespace Movra.Game;

/// <summary>Shows the companions who haven't joined the player yet, one at a time, and how to win them.</summary>
public class UILoverLock : LoverScreen
{
    private List<string> loverIdList = [];
    private int curIndex;

    private JsonTree Row => LoverController.GetCompanionRow(loverIdList[curIndex]);

    public static void Show(string id) => Open("LoverLockUI", "id", id);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("leftBtn", () => ChangeLover(curIndex - 1));
        OnTap("rightBtn", () => ChangeLover(curIndex + 1));
        CloseOnTap("findBtn", () => (Row.GetInt("vip_lv") < 1 ? (Action)UISearchLover.Show : UIVIP.Show)());
    }

    protected override void Draw()
    {
        loverIdList = Lovers.GetAllGirlsId().FindAll(static id => !Lovers.IsMarried(id));
        if (loverIdList.Count == 0)
        {
            CloseUI();
            return;
        }
        foreach (var arrow in (string[])["leftBtn", "rightBtn"])
            SetActive(arrow, loverIdList.Count > 1);
        ChangeLover(Math.Max(0, loverIdList.IndexOf(ShownId)));
    }

    private void ChangeLover(int index)
    {
        curIndex = (index + loverIdList.Count) % loverIdList.Count;
        var id = loverIdList[curIndex];
        var needed = Row.GetInt("train_limit");
        var vipLevel = Row.GetInt("vip_lv");
        SetText("title", Lovers.NameOf(id));
        SetText("desc", Text(Row.GetString("desc_bg")));
        ShowPicture(Object, "room", $"girlBg/{id}_bg");
        ShowModel(Figure, Row.GetString("model"));
        SetActive("D1SP", needed > 0);
        ShowProgress(Object, "D1", Lovers.Lover(id).GetInt("D1"), needed);
        SetActive("findBtn", vipLevel >= 1 || needed > 0);
        SetText("findBtn", vipLevel >= 1 ? $"{Text("word_VIP")} {vipLevel}" : Text("Maincity_499"));
    }
}
