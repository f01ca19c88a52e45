namespace Movra.Game;

/// <summary>Explains what blocking does. The list itself is a tab of <see cref="UIFriendMgr"/>.</summary>
public class UIBlackList : SocialScreen
{
    public static void Show() => UIFriendMgr.Show(UIFriendMgr.s_BLACK_LIST);

    public static void ShowRules() => UIRule.Show(RULE_TYPE.COMMON, Text("blackList_rule1"), "word_ruleDescription");

    protected override void Draw() => OnTap("DetailBtn", ShowRules);
}
