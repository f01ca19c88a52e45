namespace Movra.Game;

/// <summary>Lets the player dismiss healthy soldiers, wounded soldiers or the souls of fallen ones.</summary>
public class UIDeleteSoldier : TroopScreen
{
    public const int Soldiers = 1, Souls = 2;

    private XNumSelectProcessBar m_countSelector = null!;

    private string soldier_id => Args.GetString("soldier_id");

    private int hurtNum => Args.GetInt("hurtNum");

    private int type => Args.GetInt("type");

    /// <param name="hurtNum">The number of wounded soldiers or souls; 0 to dismiss healthy soldiers instead.</param>
    public static void Show(string soldier_id, int hurtNum, StdCallbackFunc? callBack, int type) =>
        UIMgr.instance.ShowUI(
            "DeleteSoldierUI",
            JsonTree.Create("soldier_id", soldier_id, "hurtNum", hurtNum, "type", type, "cb", callBack));

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        UIMgr.instance.OnEvent("HospitalCureSoldierUI", "UpdateList");
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_countSelector = Object.SetUpCountSelector();
        OnTap("DeleteBtn", () =>
        {
            if (m_countSelector.curNum < 1)
                ShowMessage("Maincity_136");
            else
                UIMgr.instance.ShowOKCancelMessageBox(Text("soldier_dismissal_tips1"),
                    () => Dismiss(m_countSelector.curNum), null);
        });
    }

    protected override void Draw()
    {
        var verb = Text(type == Soldiers ? "castle_fire" : "word_Dismiss");
        var availableCount = hurtNum != 0 ? hurtNum : City.GetSoldierCurNum(soldier_id);
        SetText("label_title", verb);
        xButton("DeleteBtn").SetText(verb);
        xWidget<Sprite>("Soldier").SetSpriteName("Rect" + TroopTable.Row(soldier_id).GetString("head"));
        SetActive("DeathIcon", type == Souls);
        SetText("Name", TroopTable.Name(soldier_id));
        SetText("Num", $"[B19201]{Text("word_number")}:  [FFE5C4]{availableCount:N0}");
        m_countSelector.SetNum(availableCount, XNumSelectProcessBar.NumDisplayFormat.Num);
        if (availableCount == 0)
            ShowMessage("formation_tips5");
    }

    private void Dismiss(int count)
    {
        if (type != Soldiers)
        {
            Player.Need<ZubChurchController>().DisbandSoulSoldier(soldier_id, count, _ => CloseAndNotify());
            return;
        }
        City.DeleteSoldier(soldier_id, count, hurtNum != 0 ? 1 : 0, _ =>
        {
            ShowMessage(Text("barracks_tips2", NumberFormat.Grouped(count), TroopTable.Name(soldier_id)));
            UIMgr.instance.OnEvent("SoldierDetailUI", "UpdateLeftInfo");
            CloseAndNotify();
        });
    }

    private void CloseAndNotify()
    {
        var cb = Args.GetObject("cb") as StdCallbackFunc;
        CloseUI();
        cb?.Invoke();
    }
}
