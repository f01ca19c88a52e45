namespace Movra.Game;

/// <summary>Asks before diamonds are spent; the player can silence the question for the rest of the day.</summary>
public class UIPromptCheckBox : XUI
{
    private JsonTree? m_ps;

    public UIPromptCheckBox() => modal = MODAL_TYPE.MODAL;

    public static void Show(string tips, ZubShopController.EUseDiamondTipFlag type, UIEventCallback? cb_ok,
        UIEventCallback? cb_cancle) =>
            UIMgr.instance.ShowUI("PromptCheckBox",
                JsonTree.Create("tips", tips, "type", (int)type, "cb_ok", cb_ok, "cb_cancle", cb_cancle));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_ps = e.ps;
        xLabel("Message").Text = e.ps.GetString("tips");
        xWidget<Toggle>("checkbox_bg").Value = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btnOk").SetListener(() =>
        {
            if (xWidget<Toggle>("checkbox_bg").Value)
                ZubShopController.SilenceDiamondTip((ZubShopController.EUseDiamondTipFlag)(m_ps?.GetInt("type") ?? 0));
            Answer("cb_ok");
        });
        xButton("btnCancle").SetListener(() => Answer("cb_cancle"));
    }

    private void Answer(string name)
    {
        var answered = m_ps;
        answered?.GetUIEventCallback(name)?.Invoke(JsonTree.Empty);
        // The answer may have led to the next question.
        if (answered == m_ps)
            CloseUI();
    }
}
