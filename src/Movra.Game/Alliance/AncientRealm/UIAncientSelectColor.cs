/*
 * Shows each colour with the kingdom that owns it and lets the permitted player pick a free one.
 * The wonder's position and both data trees arrive as screen arguments, from which the properties
 * work out who owns what. UpdateUI draws the cells and preselects a colour, OnToggle changes the
 * selection, and the OK button sends it. The reply leads to OnChosen, which closes this screen and
 * the wonder's.
 */
namespace Movra.Game;

/// <summary>
/// Lets the holder of a wonder choose the colour of his kingdom's land in the ancient realm. The choice is final.
/// </summary>
public class UIAncientSelectColor : RealmScreen
{
    private string m_select_id = "";

    /// <summary>
    /// In each entry, k is the colour and v the kingdom that took it.
    /// </summary>
    private List<JsonTree> TakenColours => Args.GetSubJsonTreeList("donateView.territoryColor");

    private bool HasChosen => TakenColours.Exists(static taken => taken.GetInt("v") == World.GetSourceKidInAncient());

    private bool MayChoose => Args.GetString("mapWonderDetail.uid") == Player.GetMainActorController().uidk;

    public static void Show(int k, int x, int y, JsonTree donateView, JsonTree mapWonderDetail) =>
        Open("AncientSelectColor", "k", k, "x", x, "y", y, "donateView", donateView, "mapWonderDetail",
            mapWonderDetail);

    public override void UpdateUI()
    {
        var colours = Table("ancient_honor_colour");
        List("list").Fill(colours.SubTrees(), (cell, colour) =>
        {
            var owner = FindOwner(colour.Key);
            var isOffered = owner is null && MayChoose && !HasChosen;
            cell.Name = colour.Key;
            cell.GetWidget<Sprite>("color").Color = XColorTable.BBCodeToColor(colour.Row.GetString("colour"));
            cell.SetText("Label", owner is null ? "" : $"#{owner.GetInt("v")}{Text("exploit_tips_2")}");
            cell.SetActive("check_box_bg", isOffered);
            // The comparison runs on tap, so a second tap on the selected colour clears it.
            // Colours that are not offered get no listener.
            cell.SetListener(isOffered ? () => OnToggle(colour.Key, colour.Key != m_select_id) : null);
        });
        // Preselects the first free colour. Once the kingdom has chosen, the selection is cleared
        // instead, which also makes the OK button do nothing for the holder.
        OnToggle(colours.GetKeys().Find(id => FindOwner(id) is null) ?? "", !HasChosen);
        Object.GetWidget<Button>("btn_ok").SetButtonSpriteName(HasChosen ? "btn_grey" : "btn_lvse");
    }

    public void OnToggle(string id, bool state)
    {
        m_select_id = state ? id : "";
        foreach (var cell in List("list"))
            cell.Object.SetActive("check", cell.Object.Name == m_select_id);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_ok", () =>
        {
            if (!MayChoose)
                ShowMessage("chose_color_tips3");
            else if (m_select_id != "")
                World.SetTerritoryColor(Args.GetInt("k"), Args.GetInt("x"), Args.GetInt("y"), m_select_id,
                    WhileOpen(OnChosen));
        });
    }

    private JsonTree? FindOwner(string colour) => TakenColours.Find(taken => taken.GetString("k") == colour);

    private void OnChosen(JsonTree _)
    {
        ShowMessage("chose_color_tips4");
        CloseUI();
        UIMgr.instance.CloseUI("WonderCastleUI");
    }
}
