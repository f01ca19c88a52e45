namespace Movra.Game;

/// <summary>
/// Shows an offer for members of an external service: one item, or the rewards of a one-year membership.
/// </summary>
[RequiresChild("Subscripts", typeof(Label))]
[RequiresChild("common/vb", typeof(XZubViewBox))]
[RequiresChild("year/list", typeof(XList))]
[RequiresChild("lock")]
public sealed class XYellowDiamondPanel : XUIBehaviour
{
    /// <summary>The one-year membership. Its list "rewards" alternates between item ids and counts.</summary>
    [NotInTemplate]
    public JsonTree yearInfo { get; set; } = JsonTree.Empty;

    /// <summary>Whether the player is a member.</summary>
    public bool vip { get; set; }

    /// <summary>Shows the page number.</summary>
    public void SetSubscripts(int page) => xLabel("Subscripts").Text = $"{page}";

    /// <summary>Shows an offer of several items of one kind, and returns their total value in diamonds.</summary>
    public int SetItem(string id, int count)
    {
        ShowMode(isYear: false, isLocked: !vip);
        xWidget<XZubViewBox>("common/vb").SetItem(id, 1);
        (xLabel("Count").Text, xLabel("Price").Text) = ($"X {count}", $"{GetPrice(id)}");
        return count * GetPrice(id);
    }

    /// <summary>Shows the rewards of a one-year membership and returns their total value in diamonds.</summary>
    /// <param name="openYear">Whether the player has a one-year membership.</param>
    public int SetYearItem(bool openYear)
    {
        ShowMode(isYear: true, isLocked: !(vip && openYear));
        Object.GetComponent<Sprite>().SetSpriteName("Group62");
        var rewards = new JsonTree();
        foreach (var pair in yearInfo.GetIntList("rewards").Chunk(2))
            rewards.AddInt($"{pair[0]}", pair[^1]);
        xWidget<XList>("year/list").ShowItems(rewards);
        xSubObject("year/btn").SetActive(!openYear);
        var config = ResourceManager.serverConfig;
        FindWidget<Button>("year/btn").SetListener(() => DeviceInfo.Current.OpenUrl(
            $"{config.GetString("yellow_diamond_host")}/qzone/index.shtml?aid={XUtil.UrlEncode(config.GetString("yellow_diamond_aid"))}"));
        var total = rewards.GetKeys().Sum(id => rewards.GetInt(id) * GetPrice(id));
        xLabel("year/price").Text = string.Format(CultureInfo.InvariantCulture,
            Localization.Get("s_total_price_diamond"), total);
        return total;
    }

    private static int GetPrice(string id) => ConfigManager.GetConfig("item", id)?.GetInt("buy_price_diamond") ?? 0;

    private void ShowMode(bool isYear, bool isLocked)
    {
        xSubObject("common").SetActive(!isYear);
        xSubObject("year").SetActive(isYear);
        xSubObject("lock").SetActive(isLocked);
    }
}
