/*
 * Shows the damage ranking on tabs that share one reply, stored under "data" in Args. Show
 * requests the ranking before opening the screen, and each polled reply replaces the stored one
 * before UpdateUI draws it. Changing tabs therefore redraws from the stored reply without a new
 * request.
 */
namespace Movra.Game;

/// <summary>The damage that lords and alliances have dealt to the invasion's boss.</summary>
public class UIMonsterInvadeRank : SocialScreen
{
    private UIToggleEx m_tabs => xWidget<UIToggleEx>("Tabs");

    public static void Show(string tab) =>
        Player.Need<WorldBossController>()
            .ViewWorldBossRank(reply => Open("MonsterInvadeRankUI", "tab", tab, "data", reply));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("RewardIcon", static () => UIMonsterInvadeReward.Show("union"));
    }

    protected override void Draw()
    {
        m_tabs.SetListener(() =>
        {
            UpdateUI();
            xWidget<ScrollView>("scroll").ResetPosition();
        }).SetTab(Args.GetString("tab", "personal"));
        // Leaves out the ResetPosition call that the tab listener makes, since a poll redraws the
        // same tab.
        Poll(() => Player.Need<WorldBossController>().ViewWorldBossRank(WhileOpen(reply =>
        {
            Args["data"] = reply;
            UpdateUI();
        })));
    }

    private void UpdateUI()
    {
        SetText("myRank", NameValue("island_myRank", Args.GetInt("data.my_rank")));
        SetText("myDameage", NameValue("Damage_mine", UnionTexts.FormatAmount(Args, "data.my_hurt")));
        // A tab must be selected before this runs; a null currentTab would throw here.
        var isUnion = m_tabs.currentTab!.Name == "union";
        SetActive("UnionTip", isUnion);
        SetActive("PersonalTip", !isUnion);
        List("RankContent").Refill(Args.GetSubJsonTreeList(isUnion ? "data.group_rank" : "data.rank"), (row, entry) =>
        {
            // Only personal rows use this text; an empty "gName" gets the fallback text instead of
            // a blank.
            var alliance = entry.GetString("gName") == "" ? Text("Maincity_292") : UnionTexts.Escaped(entry, "gName");
            row.SetRankNo(entry.GetInt("rank"), entry.GetInt("rank"));
            row.SetActive("face", !isUnion);
            row.SetSpriteOrHide("crest", isUnion ? entry.GetString("g_img") : "");
            if (!isUnion)
                DrawPortrait(row, entry);
            // The two tabs swap fields: a union row is headed by "gName" and puts "name" in Info2,
            // while a personal row is headed by "name" and puts the alliance there.
            row.SetText("who", WithAllianceTag(entry.GetString("gSName"), entry.GetString(isUnion ? "gName" : "name")));
            row.SetText("Info2",
                isUnion ? Text("clan_function_2",
                    UnionTexts.Escaped(entry, "name")) : NameValue("clan_function_1", alliance));
            row.SetText("Info3", UnionTexts.FormatAmount(entry, "hurt"));
        });
    }
}
