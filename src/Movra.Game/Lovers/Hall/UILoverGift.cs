namespace Movra.Game;

/// <summary>Lists the gifts that the player can give to a companion.</summary>
public class UILoverGift : LoverScreen
{
    private static readonly (string Field, string Name, string Tip)[] s_attributes =
        [("D2", "lover_12", "lover_INTIMACY_tips1"), ("D3", "lover_13", "lover_CHARM_tips1"),
            ("D4", "lover_25", "lover_point_tips1")];

    private JsonTree Lover => Lovers.Lover(ShownId);

    public static void Show(string id) => Open("LoverGiftUI", "id", id);

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var (field, _, tip) in s_attributes)
            xSubObject(field.ToLowerInvariant()).SetListener(() => UITip.ShowTextTip(Text(tip)));
        RedrawOn(UpdateInfo, "ladyInfo.PYList");
        RedrawOn(Draw, BagPath);
    }

    protected override void Draw()
    {
        foreach (var (field, _, _) in s_attributes)
            SetText(field.ToLowerInvariant(), Lover.GetInt(field));
        xWidget<XList>("list").Fill(LoverController.Table("girl_award").Values.Select(static gift => $"{gift}"),
            (row, gift) =>
            {
                var (itemRow, owned) = (Items.GetItemCfg(gift)!, Items.GetItemCount(gift));
                row.Name = gift;
                row.GetWidget<XZubViewBox2>("item").SetItem(gift, owned);
                row.SetText("name", Text(itemRow.GetString("name")));
                row.SetText("desc", Text(itemRow.GetString("describe")));
                row.GetWidget<Button>("btn").SetEnabled(owned > 0);
                row.GetWidget<Button>("btn").SetListener(() => Give(gift, owned, itemRow.GetInt("effect.intimacy")));
            });
    }

    private void Give(string gift, int owned, int closeness)
    {
        var missingCloseness = LoverController.GetCompanionRow(ShownId).GetInt("intimacy_limit") - Lover.GetInt("D2");
        // Limits gifts that raise closeness to the number needed to reach the maximum.
        var maxCount = closeness > 0 ? Math.Min(owned, (missingCloseness + closeness - 1) / closeness) : owned;
        if (owned == 1)
            Lovers.RequestGive(ShownId, gift, 1);
        else if (closeness > 0 && closeness > missingCloseness)
            UIMgr.instance.ShowMessageBox(Text("lover_30", Text("lover_12")));
        else
            UIUseItems.ShowUI(gift, maxCount, 0, false,
                choice => Lovers.RequestGive(ShownId, gift, choice.GetInt("useNum")));
    }

    private void UpdateInfo()
    {
        Draw();
        foreach (var (field, name, _) in s_attributes.Where(attribute =>
            Lover.GetInt(attribute.Field + "_offset") > 0).Take(1))
            ShowMessage($"{Text(name)} +{Lover.GetInt(field + "_offset")}");
    }
}
