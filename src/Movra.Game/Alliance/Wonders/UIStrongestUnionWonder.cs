namespace Movra.Game;

/// <summary>The wonders that the alliance holds, as the old map shows them.</summary>
public class UIStrongestUnionWonder : WorldScreen
{
    protected const string Held = "group.wonder";
    protected const int MaxBuffs = 2;

    public static void Show() =>
        Open(GlobalManager.IS_NEW_MAP ? "StrongestUnionWonderUI_new_map" : "StrongestUnionWonderUI");

    protected override void OnStart()
    {
        base.OnStart();
        Listen(ZubUnionController.ChangedByMember, Reload);
        OnResync(Reload);
        Listen("OnRemoveGroup", CloseUI);
    }

    private void Reload() => Union.GetMyUnionInfo(WhileOpen(_ => Draw()));

    protected static bool IsContested(JsonTree wonder) => wonder.GetInt("status") == 1;

    protected override void Draw()
    {
        var wonders = Store.GetSubJsonTreeList(Held);
        SetActive("noWonder", wonders.Count == 0);
        List("xlist").Fill(wonders, (row, wonder) =>
        {
            var id = wonder.GetString("wonderId");
            var kid = wonder.GetInt("kid");
            var left = NextChange(wonder) - Now;
            var name = kid == 0 || kid == PlayerInfo.k
                ? Wonders.NameOf(id)
                : $"#{kid} {Wonders.NameOf(id)} ({Text("Maincity_306")})";
            row.GetWidget<Sprite>("icon").SetSpriteName(Wonders.Row(id).GetString("pic_key"));
            row.GetWidget<Sprite>("type_icon")
                .SetSpriteName(IsContested(wonder) ? "icon_zhengduozhuangtai" : "icon_hepingzhuangtai");
            row.SetText("name", name + Distinction(wonder));
            row.GetWidget<XList>("buffList").Fill(BuffsOf(wonder),
                static (line, text) => line.Need<Label>().Text = text);
            row.SetActive("lb_time", left > 0);
            row.GetWidget<XCountdown>("lb_time").StartCountdown(Math.Max(0, left), left > 0 ? Reload : null);
            row.Need("btn").SetListener(() =>
            {
                GoTo(kid, Wonders.Row(id).GetInt("pos.x"), Wonders.Row(id).GetInt("pos.y"));
                CloseUI();
                UIMgr.instance.CloseUI(UIStrongestUnion.Screen);
            });
        });
    }

    protected virtual int NextChange(JsonTree wonder) =>
        wonder.GetInt(IsContested(wonder) ? "pkEndTime" : "nextOpenTime");

    /// <summary>What follows its name.</summary>
    protected virtual string Distinction(JsonTree wonder) => "";

    protected virtual List<string> BuffsOf(JsonTree wonder) => wonder.GetInt("type") == EnumKingdom.WONDER_BIG
        ? []
        : [.. TitleController.GetEffectsDesc(wonder.GetString("wonderId"), wonder.GetInt("isAlone")).Take(MaxBuffs)];
}
