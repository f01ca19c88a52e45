/*
 * Lists the alliance's wonders with their state, effects, a countdown and a button that leads to
 * the place on the map. Reload asks for the alliance's data, and Draw then reads the wonders from
 * the store and not from the reply. Alliance changes, a resync and the end of a countdown all lead
 * to Reload. Draw calls virtual methods for the time, the name suffix and the effects, which a
 * subclass can replace.
 */
namespace Movra.Game;

/// <summary>
/// Lists the wonders that the alliance holds. <see cref="UIStrongestUnionWonder_new_map"/> takes its place if <see
/// cref="GlobalManager.IS_NEW_MAP"/> is true.
/// </summary>
public class UIStrongestUnionWonder : WorldScreen
{
    protected const string WondersPath = "group.wonder";
    protected const int MaxBuffs = 2;

    public static void Show() =>
        Open(GlobalManager.IS_NEW_MAP ? "StrongestUnionWonderUI_new_map" : "StrongestUnionWonderUI");

    protected override void OnStart()
    {
        base.OnStart();
        Listen(ZubUnionController.UnionChanged, Reload);
        OnResync(Reload);
        Listen("OnRemoveGroup", CloseUI);
    }

    private void Reload() => Union.GetMyUnionInfo(WhileOpen(_ => Draw()));

    protected static bool IsContested(JsonTree wonder) => wonder.GetInt("status") == 1;

    protected override void Draw()
    {
        var wonders = Store.GetSubJsonTreeList(WondersPath);
        SetActive("noWonder", wonders.Count == 0);
        List("xlist").Fill(wonders, (row, wonder) =>
        {
            var id = wonder.GetString("wonderId");
            var kid = wonder.GetInt("kid");
            var left = GetNextChangeTime(wonder) - Now;
            // A "kid" of 0 or of the player's own kingdom gives the plain name. For a player of
            // kingdom 5, a wonder in kingdom 12 gets "#12" before its name and an extra text after
            // it.
            var name = kid == 0 || kid == PlayerInfo.k
                ? Wonders.GetName(id)
                : $"#{kid} {Wonders.GetName(id)} ({Text("Maincity_306")})";
            row.GetWidget<Sprite>("icon").SetSpriteName(Wonders.Row(id).GetString("pic_key"));
            row.GetWidget<Sprite>("type_icon")
                .SetSpriteName(IsContested(wonder) ? "icon_zhengduozhuangtai" : "icon_hepingzhuangtai");
            row.SetText("name", name + GetNameSuffix(wonder));
            row.GetWidget<XList>("buffList").Fill(GetBuffTexts(wonder),
                static (line, text) => line.Need<Label>().Text = text);
            // A time that has passed hides the label, and the countdown then gets no callback.
            // Otherwise such a row could request a reload after each redraw.
            row.SetActive("lb_time", left > 0);
            // Waits another second at the end, because the server may be slightly behind.
            row.GetWidget<XCountdown>("lb_time").StartCountdown(
                Math.Max(0, left), left > 0 ? () => DelayCall(1, _ => Reload()) : null);
            row.Need("btn").SetListener(
                () => GoTo(kid, Wonders.Row(id).GetInt("pos.x"), Wonders.Row(id).GetInt("pos.y")));
        });
    }

    /// <summary>
    /// Counts to the end of the contest while there is one, and otherwise to the next opening.
    /// </summary>
    protected virtual int GetNextChangeTime(JsonTree wonder) =>
        wonder.GetInt(IsContested(wonder) ? "pkEndTime" : "nextOpenTime");

    /// <summary>Returns a text to show after the wonder's name.</summary>
    protected virtual string GetNameSuffix(JsonTree wonder) => "";

    /// <summary>
    /// If the holder has all wonders of the type, the values are already raised: an effect of 0.1
    /// with a "monopoly_effect" of 0.5 appears as +15%.
    /// </summary>
    protected virtual List<string> GetBuffTexts(JsonTree wonder) => wonder.GetInt("type") == EnumKingdom.WONDER_BIG
        ? []
        : [.. TitleController.GetEffectsDesc(wonder.GetString("wonderId"), wonder.GetInt("isAlone")).Take(MaxBuffs)];
}
