namespace Movra.Game;

/// <summary>What both layouts of the alliance's management offer.</summary>
public abstract class XUnionFunctionUI : XUnionUI
{
    protected override bool IsForMembers => true;

    /// <summary>The buttons that only lead to another screen.</summary>
    protected static Dictionary<string, Action> Ways => new()
    {
        ["EditorUnionNoticeBtn"] = static () => UIStrongestUnionEditorNotice.Show("inner"),
        ["EditorUnionDeclarationBtn"] = static () => UIStrongestUnionEditorNotice.Show("outer"),
        ["ChangeUnionNameBtn"] = static () => UIResetLordGenius.Show("CU1", UIStrongestUnionChangeName.UnionName, null),
        ["ChangeUnionEasyNameBtn"] = static () =>
            UIResetLordGenius.Show("CU2", UIStrongestUnionChangeName.UnionTag, null),
        ["ChangeUnionBadgeBtn"] = UIChangeStrongestUnionIcon.Show,
        ["ChangeUnionLeaderBtn"] = static () => UIStrongestUnionMember.Show(UIStrongestUnionMember.Transfer, Union.gid),
        ["DissolveUnionBtn"] = static () => UIStrongestUnionDissolve.Show(UIStrongestUnionDissolve.Dissolve, ""),
    };

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => Open("UnionRightsUI"));
        OnTap("SelectLanguageBtn",
            static () => UISelectLanguage.ShowSelectUnionLanguage(static answer => Union.SetGroupLang(
                UnionTexts.LanguageCode(answer.GetString("lang")) ?? "",
                () => ShowMessage(Text("guild_setLanguage") + answer.GetString("lang")))));
    }
}
