namespace Movra.Game;

/// <summary>Lets a returning guest continue as a guest or register an account.</summary>
public class UIPelmoBindLogin : AccountForm
{
    protected override void OnStart()
    {
        base.OnStart();
        // Use the guest account, which is stored separately: a game that was killed may have saved the guest's name
        // with another account's password.
        xButton("Login").SetListener(JpxLoginMgr.instance.LoginAsGuest);
        xButton("Register").SetListener(() =>
        {
            if (CheckFilled())
                JpxLoginMgr.instance.JpxRequestRegister(Username, Password, "jpx");
        });
    }
}
