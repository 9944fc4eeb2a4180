Console.WriteLine("Varrowmede");
