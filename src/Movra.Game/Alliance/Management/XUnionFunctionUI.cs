namespace Movra.Game;

/// <summary>Base class of both versions of the alliance's management menu, with the entries that they share.</summary>
public abstract class XUnionFunctionUI : XUnionUI
{
    protected override bool IsForMembers => true;

    /// <summary>The actions of the buttons that only open another screen, by button name.</summary>
    protected static Dictionary<string, Action> ScreenActions => new()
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
                UnionTexts.FindLanguageCode(answer.GetString("lang")) ?? "",
                () => ShowMessage(Text("guild_setLanguage") + answer.GetString("lang")))));
    }
}
