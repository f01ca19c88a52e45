namespace Movra.Game;

/// <summary>
/// Lists energy items to use or buy. At the lord's highest level, surplus experience can be converted into energy too.
/// </summary>
public class UIBuyAndUseEnItem : RefillScreen
{
    private int type;
    private int needEn;
    private UIEventCallback? _used;

    /// <param name="needEn">The energy that the caller needs.</param>
    public static void Show(int type, int needEn, UIEventCallback? cb) =>
        Open("BuyAndUseEnItemUI", "type", type, "needEn", needEn, "cb", cb);

    public override void OnShow(XEvent e)
    {
        (type, needEn, _used) = (e.ps.GetInt("type"), e.ps.GetInt("needEn"), e.ps.GetUIEventCallback("cb"));
        base.OnShow(e);
    }

    protected override void DrawHeader() => SetText("CurEnergy", $"{Lord.energy}/{Lord.maxEnergy}");

    protected override IEnumerable<RefillOption> GetOptions()
    {
        foreach (var item in City.GetItemListByType(type))
        {
            var offer = CreateItemOption(item, id => Items.bagUseItem(id, needEn, _used));
            var count = (int)MathF.Ceiling(
                (float)Math.Max(0, needEn - Lord.energy) / Math.Max(1, item.GetInt("effect.en")));
            yield return offer with { Price = City.ItemIdGetItemSell(offer.Item), Buy = () =>
                UIBuyItems.ShowUI(offer.Item, count, null, default) };
        }
        if (Lord.level < Lord.maxLv)
            yield break;
        yield return new("EN1", Text("energy_transmute"), Text("exp_transmute_energy"), ConvertExperience)
        {
            IsSprite = true, ButtonTextKey = "alchemy_5",
        };
    }

    private static void ConvertExperience()
    {
        var rules = ConfigManager.Table("kelda_rule");
        var (limit, rate) = (rules.GetInt("lord_exp_limit"), rules.GetInt("lord_exp_cost"));
        var (allowedEnergy, leftToday) =
            (Lord.UseItemEnergy - Lord.energy, limit - Store.GetInt("lord.today_exchange"));
        if (allowedEnergy <= 0 || Lord.Over_exp < 1 || leftToday <= 0)
        {
            ShowMessage(allowedEnergy <= 0 ? "msg_unable_transmute" : Lord.Over_exp < 1
                ? "msg_noextra_exp" : "msg_change_failed");
            return;
        }
        var max = rate == 0
            ? 0 : Math.Min(Math.Max(1, allowedEnergy / rate), Math.Min(leftToday / rate, Lord.Over_exp));
        UIItemsTrans.ShowUI("EXP_L", "EN1", max, rate, Text("msg_change_max2", limit), choice =>
        {
            var count = choice.GetInt("useNum");
            if (Lord.energy + count * rate > Lord.UseItemEnergy)
                UIMgr.instance.ShowOKCancelMessageBox(Text("EN_max_tips"), Send, null);
            else
                Send();

            void Send() => Items.EnergyAddByOverExp(count, static _ => ShowMessage("msg_transmute_success"));
        });
    }
}
