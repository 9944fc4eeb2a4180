using Varrowmede.Data.Check;
using Varrowmede.Engine;

if (args is ["check", .. var options])
    return ContentCheck.Tell(AssetStore.FindFolder(), Console.Out, tidy: options.Contains("--tidy")) ? 0 : 1;

Console.WriteLine("Varrowmede");
return 0;
